import { useState } from 'react';
import { CrowdPanel } from './CrowdPanel.tsx';
import { GiftShelf } from './GiftShelf.tsx';
import { StreamPanel } from './StreamPanel.tsx';
import { TroublePanel } from './TroublePanel.tsx';
import { useRoom } from './useRoom.ts';
import { useStreakSender } from './useStreakSender.ts';

export function RoomPage() {
  const { state, isConnected, feed, act } = useRoom();
  /** The TikTok name of the viewer who sends the gifts and messages. "" chooses a random viewer each time. */
  const [sender, setSender] = useState('');
  const from = sender === '' ? {} : { from: sender };
  const chooseStreakSender = useStreakSender();

  if (!state) return <p className="waiting">{isConnected ? 'Opening the room…' : <DisconnectedMessage />}</p>;
  return (
    <div className="page">
      <StreamPanel state={state} feed={feed} />
      <main className={state.live ? 'controls' : 'controls is-over'}>
        {!isConnected && (
          <p className="away" role="alert">
            <DisconnectedMessage />
          </p>
        )}
        <CrowdPanel mood={state.mood} sender={sender} onSender={setSender} from={from} act={act} />
        <GiftShelf
          onSend={(gift, count) => act({ do: 'gift', gift, count, from: sender || chooseStreakSender(gift) })}
        />
        <TroublePanel state={state} act={act} />
      </main>
    </div>
  );
}

const DisconnectedMessage = () => <>The local services are not running. Start them again with “npm start”.</>;
