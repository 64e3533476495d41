import { useEffect, useMemo, useState } from 'react';
import { io } from 'socket.io-client';
import type { RoomCommand, RoomEvent, RoomState } from '../roomEvents.ts';
import { addToFeed, type FeedLine } from './feed.ts';

export interface RoomView {
  /** Null until the room has answered. */
  state: RoomState | null;
  /** False while the local services are away. */
  isReached: boolean;
  feed: FeedLine[];
  act(command: RoomCommand): void;
}

export function useRoom(): RoomView {
  const socket = useMemo(
    () => io('/room', { auth: { role: 'page' }, autoConnect: false, transports: ['websocket'] }),
    [],
  );
  const [state, setState] = useState<RoomState | null>(null);
  const [isReached, setReached] = useState(true);
  const [feed, setFeed] = useState<FeedLine[]>([]);

  useEffect(() => {
    socket.on('connect', () => setReached(true));
    socket.on('disconnect', () => setReached(false));
    socket.on('connect_error', () => setReached(false));
    socket.on('state', setState);
    socket.on('recent', (events: RoomEvent[]) => setFeed(events.reduce(addToFeed, [])));
    socket.on('event', (event: RoomEvent) => setFeed((lines) => addToFeed(lines, event)));
    socket.connect();
    return () => {
      socket.removeAllListeners();
      socket.disconnect();
    };
  }, [socket]);

  return { state, isReached, feed, act: (command) => void socket.emit('act', command) };
}
