import { fileURLToPath } from 'node:url';
import { createRawRecords } from '../../room/rawRecords.ts';
import type { Room } from '../../room/room.ts';
import type { RoomCommand, RoomEvent } from '../../room/roomEvents.ts';
import { PICTURE_ROUTES } from '../../room/roomPictures.ts';
import type { Ground, Subject } from '../ground.ts';
import { builtPageRoutes } from '../http/builtPage.ts';
import { isOwnPage } from '../http/frontDoor.ts';
import { openNamespace, Refused, type NamespaceDeps } from './namespace.ts';

const REPLAYED = 20;

/** A TikTok LIVE room whose audience is played. */
export const practiceRoom = ({ room, built }: Ground) =>
  ({
    room: {
      ...PICTURE_ROUTES,
      ...builtPageRoutes('/', fileURLToPath(built.roomPage)),
      'GET /boot': () => {
        const trouble = room.bootTrouble();
        return trouble === null ? {} : { status: 503, json: trouble };
      },
    },
    connect: (realtime) => openRoomDoors(realtime, room),
    control: { actInRoom: room.act, roomState: room.state },
    close: room.close,
  }) satisfies Subject;

/** Its two doors: the launcher's event client, and the page that drives the room. */
function openRoomDoors(deps: NamespaceDeps & { roomUrl: string }, room: Room): void {
  const { roomUrl } = deps;
  const records = createRawRecords(roomUrl);
  /** For a page that opens late. */
  const recent: RoomEvent[] = [];
  room.onEvent((event) => {
    recent.push(event);
    if (recent.length > 60) recent.shift();
  });

  openNamespace(
    deps,
    '/room',
    (socket) => {
      if (!isOwnPage(socket.handshake.headers)) throw new Refused('Not from another site');
      const { role, handle } = socket.handshake.auth;
      if (role !== 'launcher') return null;
      const failure = room.refusal();
      if (failure) throw new Refused(failure, { failure });
      return String(handle);
    },
    (socket, handle) => {
      if (handle === null) {
        const tell = () => void socket.emit('state', room.state());
        tell();
        socket.emit('recent', recent);
        const stops = [room.onEvent((event) => void socket.emit('event', event)), room.onChange(tell)];
        socket.on('act', (command: RoomCommand) => room.act(command));
        socket.on('disconnect', () => {
          for (const stop of stops) stop();
        });
        return;
      }
      // As TikTok does, whoever connects gets the last messages once more.
      const since = recent.findLastIndex(({ type }) => type === 'end') + 1;
      for (const event of recent.slice(since).slice(-REPLAYED)) {
        const raw = records.of(event);
        if (raw) socket.emit('raw', raw);
      }
      const leave = room.enter({ handle, way: 'launcher' });
      const silence = room.onEvent((event) => {
        const raw = records.of(event);
        if (raw) return void socket.emit('raw', raw);
        if (event.type === 'end') socket.emit('raw', { event: 'streamEnd', record: { action: 3 } });
        socket.disconnect(true);
      });
      socket.on('gift-list', (answer: unknown) => {
        if (typeof answer === 'function') answer(records.giftList());
      });
      socket.emit('entered', room.id);
      // TikTok tells it every few seconds, so the first time is soon.
      const greeting = setTimeout(() => {
        const viewers = { type: 'viewers', msgId: '0', count: room.state().viewers } as const;
        socket.emit('raw', records.of(viewers));
      }, 300);
      socket.on('disconnect', () => {
        clearTimeout(greeting);
        leave();
        silence();
      });
    },
  );
}
