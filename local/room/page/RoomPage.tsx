import { useState } from 'react';
import { CrowdPanel } from './CrowdPanel.tsx';
import { GiftShelf } from './GiftShelf.tsx';
import { StreamPanel } from './StreamPanel.tsx';
import { TroublePanel } from './TroublePanel.tsx';
import { useRoom } from './useRoom.ts';
import { useThumb } from './useThumb.ts';

export function RoomPage() {
  const { state, isReached, feed, act } = useRoom();
  /** Handle of the viewer who does what the buttons say; "" picks somebody each time. */
  const [sender, setSender] = useState('');
  const from = sender === '' ? {} : { from: sender };
  const thumb = useThumb();

  if (!state) return <p className="waiting">{isReached ? 'Opening the room…' : <Unreached />}</p>;
  return (
    <div className="page">
      <StreamPanel state={state} feed={feed} />
      <main className={state.live ? 'controls' : 'controls is-over'}>
        {!isReached && (
          <p className="away" role="alert">
            <Unreached />
          </p>
        )}
        <CrowdPanel mood={state.mood} sender={sender} onSender={setSender} from={from} act={act} />
        <GiftShelf onSend={(gift, count) => act({ do: 'gift', gift, count, from: sender || thumb(gift) })} />
        <TroublePanel state={state} act={act} />
      </main>
    </div>
  );
}

const Unreached = () => <>The local services are not running. Start them again with “npm start”.</>;
