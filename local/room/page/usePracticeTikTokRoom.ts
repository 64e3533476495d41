import { useEffect, useMemo, useState } from 'react';
import { io } from 'socket.io-client';
import type { RoomCommand, RoomEvent, PracticeTikTokRoomState } from '../roomEvents.ts';
import { addEventToFeed, type FeedLine } from './feed.ts';

export interface PracticeTikTokRoomClient {
  /** Null until the page has received it. */
  state: PracticeTikTokRoomState | null;
  /** False while the local services aren't running. */
  isConnected: boolean;
  feed: FeedLine[];
  runCommand(command: RoomCommand): void;
}

export function usePracticeTikTokRoom(): PracticeTikTokRoomClient {
  const socket = useMemo(
    () => io('/room', { auth: { role: 'page' }, autoConnect: false, transports: ['websocket'] }),
    [],
  );
  const [state, setState] = useState<PracticeTikTokRoomState | null>(null);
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
