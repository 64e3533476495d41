import { useState } from 'react';
import { ROOM_LEVELS, type RoomLayout, type RoomLevel } from '../data/account/virtualRoom.ts';
import { RoomViewCanvas } from '../pages/room/view/RoomViewCanvas.tsx';
import { Button } from '../ui/Button.tsx';
import { Modal } from '../ui/Modal.tsx';
import { Example } from './Example.tsx';

/**
 * An example of a furnished room for each level. `scripts/roomThumbnails.mjs` photographs them for the list of
 * rooms.
 */
const EXAMPLE_LAYOUTS: Record<RoomLevel, RoomLayout> = {
  bedroom: {
    rug: 'room:rug-round',
    desk: 'room:desk-basic',
    pc: 'room:pc-laptop',
    chair: 'room:chair-basic',
    wall: 'room:poster-puddle',
    plant: 'room:plant-monstera',
    plush: 'room:plush-chicken',
  },
  studio: {
    desk: 'room:desk-gaming',
    pc: 'room:pc-rig',
    chair: 'room:chair-gaming',
    light: 'room:light-ring',
    wall: 'room:light-neon',
    plant: 'room:plant-cactus',
    plush: 'room:plush-shark',
  },
  penthouse: {
    rug: 'room:rug-round',
    desk: 'room:desk-gaming',
    pc: 'room:pc-rig',
    chair: 'room:chair-gaming',
    light: 'room:light-ring',
    wall: 'room:poster-arcade',
    plant: 'room:plant-monstera',
    plush: 'room:plush-puddle',
  },
};

export function RoomExample() {
  const [level, setLevel] = useState<RoomLevel | null>(null);
  return (
    <Example label="A streamer's room">
      {ROOM_LEVELS.map((roomLevel) => (
        <Button key={roomLevel} size="sm" onClick={() => setLevel(roomLevel)}>
          {roomLevel}
        </Button>
      ))}
      <Modal open={level !== null} onClose={() => setLevel(null)} title="Room" maxWidth="max-w-3xl">
        {level && <RoomViewCanvas level={level} layout={EXAMPLE_LAYOUTS[level]} live={false} />}
      </Modal>
    </Example>
  );
}
