// A second implementation of KCP to talk to.
//
//	kcp-peer echo LOSS        answers each message with itself, and loses that share of the datagrams it gets and sends
//	kcp-peer ask PORT COUNT   sends messages to such a server every 20 ms, and prints the milliseconds until each answer
package main

import (
	"encoding/binary"
	"fmt"
	"math/rand"
	"net"
	"os"
	"strconv"
	"sync"
	"time"

	"github.com/xtaci/kcp-go"
)

const conversation = 7

func set(k *kcp.KCP) *kcp.KCP {
	k.NoDelay(1, 10, 2, 1)
	k.WndSize(32, 32)
	k.SetMtu(1400)
	return k
}

func echo(loss float64) {
	socket, _ := net.ListenUDP("udp4", &net.UDPAddr{IP: net.IPv4(127, 0, 0, 1)})
	fmt.Println(socket.LocalAddr().(*net.UDPAddr).Port)
	var gate sync.Mutex
	var client *net.UDPAddr
	send := func(data []byte, size int) {
		if rand.Float64() >= loss {
			socket.WriteToUDP(data[:size], client)
		}
	}
	link := set(kcp.NewKCP(conversation, send))
	go func() {
		for range time.Tick(time.Millisecond) {
			gate.Lock()
			link.Update()
			gate.Unlock()
		}
	}()
	data, message := make([]byte, 65536), make([]byte, 65536)
	for {
		size, from, err := socket.ReadFromUDP(data)
		if err != nil || rand.Float64() < loss {
			continue
		}
		gate.Lock()
		client = from
		if size > 4 {
			link.Input(data[:size], true, false)
			for link.PeekSize() > 0 {
				link.Send(message[:link.Recv(message)])
			}
		} else if binary.LittleEndian.Uint32(data) == 0 {
			reply := make([]byte, 4)
			binary.LittleEndian.PutUint32(reply, conversation)
			send(reply, 4)
		}
		gate.Unlock()
	}
}

func ask(port int, count int) {
	socket, _ := net.DialUDP("udp4", nil, &net.UDPAddr{IP: net.IPv4(127, 0, 0, 1), Port: port})
	var gate sync.Mutex
	link := set(kcp.NewKCP(conversation, func(data []byte, size int) { socket.Write(data[:size]) }))
	data, message := make([]byte, 65536), make([]byte, 65536)
	for size := 0; size != 4; {
		socket.Write(make([]byte, 4))
		socket.SetReadDeadline(time.Now().Add(500 * time.Millisecond))
		size, _ = socket.Read(data)
	}
	socket.SetReadDeadline(time.Time{})
	start := time.Now()
	go func() {
		next := 0
		for range time.Tick(time.Millisecond) {
			gate.Lock()
			if next < count && time.Since(start) >= time.Duration(next)*20*time.Millisecond {
				text := make([]byte, 100)
				binary.LittleEndian.PutUint64(text, uint64(time.Since(start)))
				link.Send(text)
				next++
			}
			link.Update()
			gate.Unlock()
		}
	}()
	for got := 0; got < count; {
		size, err := socket.Read(data)
		if err != nil {
			continue
		}
		gate.Lock()
		link.Input(data[:size], true, false)
		for link.PeekSize() > 0 {
			link.Recv(message)
			fmt.Println(float64(uint64(time.Since(start))-binary.LittleEndian.Uint64(message)) / 1e6)
			got++
		}
		gate.Unlock()
	}
}

func main() {
	if os.Args[1] == "echo" {
		loss, _ := strconv.ParseFloat(os.Args[2], 64)
		echo(loss)
	}
	port, _ := strconv.Atoi(os.Args[2])
	count, _ := strconv.Atoi(os.Args[3])
	ask(port, count)
}
