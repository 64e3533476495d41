import { useState } from 'react';
import { VIEWER_ACTIVITIES, type ViewerActivity, type RoomCommand } from '../roomEvents.ts';
import { VIEWERS } from '../viewers.ts';

const MOOD_NAMES: Record<ViewerActivity, string> = {
  quiet: 'Only me',
  calm: 'Calm stream',
  busy: 'Busy stream',
};
const SELECTABLE_VIEWERS = VIEWERS.slice(0, 12);

export function ViewersPanel(props: {
  mood: ViewerActivity;
  selectedSender: string;
  onSelectSender(handle: string): void;
  senderOption: { from?: string };
  runCommand(command: RoomCommand): void;
}) {
  const { mood, selectedSender, onSelectSender, senderOption, runCommand } = props;
  const [text, setText] = useState('');
  return (
    <section className="crowd" aria-label="Viewers">
      <div className="row">
        <div className="switch" role="group" aria-label="What the crowd does by itself">
          {VIEWER_ACTIVITIES.map((choice) => (
            <button
              key={choice}
              aria-pressed={choice === mood}
              onClick={() => runCommand({ do: 'mood', mood: choice })}
            >
              {MOOD_NAMES[choice]}
            </button>
          ))}
        </div>
        <button className="strong" onClick={() => runCommand({ do: 'big-moment' })}>
          Big moment
        </button>
        <button onClick={() => runCommand({ do: 'like', ...senderOption })}>Like</button>
        <button onClick={() => runCommand({ do: 'follow', ...senderOption })}>Follow</button>
        <form
          className="chat"
          onSubmit={(event) => {
            event.preventDefault();
            runCommand({ do: 'chat', text, ...senderOption });
            setText('');
          }}
        >
          <input
            value={text}
            onChange={(event) => setText(event.target.value)}
            placeholder="Say something in chat"
            aria-label="Chat message"
            maxLength={300}
          />
          <button>{text.trim() ? 'Send' : 'Say anything'}</button>
        </form>
      </div>
      <div className="row faces" role="group" aria-label="Who sends">
        <button
          className="face is-anybody"
          aria-pressed={selectedSender === ''}
          onClick={() => onSelectSender('')}
        >
          Anybody
        </button>
        {SELECTABLE_VIEWERS.map(({ handle, nickname }) => (
          <button
            key={handle}
            className="face"
            aria-pressed={selectedSender === handle}
            title={`${nickname} (@${handle})`}
            onClick={() => onSelectSender(handle)}
          >
            <img src={`pictures/viewer/${handle}.svg`} alt={nickname} />
          </button>
        ))}
      </div>
    </section>
  );
}
