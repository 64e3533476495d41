import type { LiveClient } from '../../src/main/live/liveClient.ts';
import { RoomConnection } from './liveClient.ts';

/** Where the room is. Set beside the setting that names this module. */
const ROOM_URL = 'ZANDERLOOP_ROOM_URL';

export const createConnection: LiveClient['createConnection'] = (username) => {
  const roomUrl = process.env[ROOM_URL];
  if (!roomUrl) throw new Error(`The practice room's address is missing: ${ROOM_URL} is not set.`);
  return new RoomConnection(roomUrl, username);
};
