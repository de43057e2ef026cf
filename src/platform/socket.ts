export interface Socket {
  send(text: string): void
  close(): void
}
interface Listeners {
  open(): void
  message(text: string): void
  close(): void
}

export function openSocket(address: string, on: Listeners): Socket {
  const socket = new WebSocket(address)
  socket.addEventListener('open', on.open)
  socket.addEventListener('message', ({ data }) => on.message(String(data)))
  // An error is followed by the close that drives the next attempt.
  socket.addEventListener('close', on.close)
  return socket
}
