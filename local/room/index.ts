import type { LiveClient } from '../../src/main/live/liveClient.ts';
import { PracticeTikTokRoomConnection } from './liveClient.ts';

/** The environment variable with the URL of the practice room. */
const ROOM_URL = 'ZANDERLOOP_ROOM_URL';

/** The launcher loads this module instead of the real TikTok client if it runs with the local services. */
export const createConnection: LiveClient['createConnection'] = (username) => {
  const roomUrl = process.env[ROOM_URL];
  if (!roomUrl) throw new Error(`The practice room's address is missing: ${ROOM_URL} is not set.`);
  return new PracticeTikTokRoomConnection(roomUrl, username);
};
