import { useEffect, useMemo, useState } from 'react';
import { io } from 'socket.io-client';
import type { RoomCommand, RoomEvent, RoomState } from '../roomEvents.ts';
import { addEventToFeed, type FeedLine } from './feed.ts';

export interface PracticeRoomClient {
  /** Null until the page has received it. */
  state: RoomState | null;
  /** False while the local services aren't running. */
  isConnected: boolean;
  feed: FeedLine[];
  runCommand(command: RoomCommand): void;
}

export function usePracticeRoom(): PracticeRoomClient {
  const socket = useMemo(
    () => io('/room', { auth: { role: 'page' }, autoConnect: false, transports: ['websocket'] }),
    [],
  );
  const [state, setState] = useState<RoomState | null>(null);
  const [isConnected, setConnected] = useState(true);
  const [feed, setFeed] = useState<FeedLine[]>([]);

  useEffect(() => {
    socket.on('connect', () => setConnected(true));
    socket.on('disconnect', () => setConnected(false));
    socket.on('connect_error', () => setConnected(false));
    socket.on('state', setState);
    socket.on('recent', (events: RoomEvent[]) => setFeed(events.reduce(addEventToFeed, [])));
    socket.on('event', (event: RoomEvent) => setFeed((lines) => addEventToFeed(lines, event)));
    socket.connect();
    return () => {
      socket.removeAllListeners();
      socket.disconnect();
    };
  }, [socket]);

  return { state, isConnected, feed, runCommand: (command) => void socket.emit('act', command) };
}
