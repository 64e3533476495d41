import { useState } from 'react';
import { ViewersPanel } from './ViewersPanel.tsx';
import { GiftShelf } from './GiftShelf.tsx';
import { StreamPanel } from './StreamPanel.tsx';
import { FailureSimulator } from './FailureSimulator.tsx';
import { usePracticeTikTokRoom } from './usePracticeTikTokRoom.ts';
import { useRandomGiftSender } from './useRandomGiftSender.ts';

export function RoomPage() {
  const { state, isConnected, feed, runCommand } = usePracticeTikTokRoom();
  /** The TikTok name of the viewer who sends the gifts and messages. "" chooses a random viewer each time. */
  const [selectedSender, setSelectedSender] = useState('');
  const senderOption = selectedSender === '' ? {} : { from: selectedSender };
  const chooseGiftSender = useRandomGiftSender();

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
        <ViewersPanel
          mood={state.mood}
          selectedSender={selectedSender}
          onSelectSender={setSelectedSender}
          senderOption={senderOption}
          runCommand={runCommand}
        />
        <GiftShelf
          onSendGift={(giftId, count) =>
            runCommand({ do: 'gift', gift: giftId, count, from: selectedSender || chooseGiftSender(giftId) })
          }
        />
        <FailureSimulator state={state} runCommand={runCommand} />
      </main>
    </div>
  );
}

const DisconnectedMessage = () => <>The local services are not running. Start them again with “npm start”.</>;
