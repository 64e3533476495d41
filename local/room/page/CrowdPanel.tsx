/*
 * Renders the controls for the simulated viewers: the crowd's mood, single actions, a chat field
 * and the choice of who sends. Mood and sender belong to the parent, which gets clicks back
 * through `act` and `onSender` and passes new props. Only the unsent chat text is kept here.
 */
import { useState } from 'react';
import { MOODS, type Mood, type RoomCommand } from '../roomEvents.ts';
import { VIEWERS } from '../viewers.ts';

const MOOD_NAMES: Record<Mood, string> = { quiet: 'Only me', calm: 'Calm stream', busy: 'Busy stream' };
/**
 * At most the first 12 viewers get a button. If another one is the sender, no face appears
 * pressed.
 */
const FACES = VIEWERS.slice(0, 12);

export function CrowdPanel(props: {
  mood: Mood;
  /**
   * The handle of the chosen viewer, or an empty string for anybody.
   */
  sender: string;
  onSender(handle: string): void;
  /**
   * Spread into the like, follow and chat commands. If it is empty, the command has no `from` at
   * all.
   */
  from: { from?: string };
  act(command: RoomCommand): void;
}) {
  const { mood, sender, onSender, from, act } = props;
  const [text, setText] = useState('');
  return (
    <section className="crowd" aria-label="Viewers">
      <div className="row">
        <div className="switch" role="group" aria-label="What the crowd does by itself">
          {MOODS.map((choice) => (
            <button
              key={choice}
              aria-pressed={choice === mood}
              onClick={() => act({ do: 'mood', mood: choice })}
            >
              {MOOD_NAMES[choice]}
            </button>
          ))}
        </div>
        <button className="strong" onClick={() => act({ do: 'big-moment' })}>
          Big moment
        </button>
        <button onClick={() => act({ do: 'like', ...from })}>Like</button>
        <button onClick={() => act({ do: 'follow', ...from })}>Follow</button>
        <form
          className="chat"
          onSubmit={(event) => {
            // Otherwise the browser would submit the form itself and reload the page.
            event.preventDefault();
            // The text is sent as typed, even if it is empty or only spaces. The button says 'Say
            // anything' in that case.
            act({ do: 'chat', text, ...from });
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
        <button className="face is-anybody" aria-pressed={sender === ''} onClick={() => onSender('')}>
          Anybody
        </button>
        {FACES.map(({ handle, nickname }) => (
          <button
            key={handle}
            className="face"
            aria-pressed={sender === handle}
            title={`${nickname} (@${handle})`}
            onClick={() => onSender(handle)}
          >
            <img src={`pictures/viewer/${handle}.svg`} alt={nickname} />
          </button>
        ))}
      </div>
    </section>
  );
}
