import { useState } from 'react';
import { gameArt } from '../../assets/gameArt.ts';

/** Five columns of games, each shifted against its neighbours. */
const WALL = [
  ['kite-loop', 'cube-meld', 'halo-stairs'],
  ['pixie-climb', 'dawnrun-town', 'chalk-chaos'],
  ['crayon-bounce', 'cloud-spire', 'gourd-burst'],
  ['crosswalk-caper', 'labyrinth-gobbler', 'bubble-tub'],
  ['brick-fiesta', 'glint-trail', 'inkwell'],
];

const PICTURES = WALL.flat().length;

/** What waits behind the door. It comes in whole, after the form that nobody should have to wait for. */
export function SignInBackdrop() {
  const [loaded, setLoaded] = useState(0);
  return (
    <div aria-hidden className="pointer-events-none absolute inset-0 overflow-hidden">
      <div
        className="absolute top-1/2 left-1/2 flex -translate-1/2 -rotate-8 gap-5 transition-opacity duration-1000"
        style={{ opacity: loaded === PICTURES ? 1 : 0 }}
      >
        {WALL.map((column, index) => (
          <div
            key={index}
            className="flex flex-col gap-5"
            style={{ translate: `0 ${index % 2 ? 90 : -40}px` }}
          >
            {column.map((gameId) => (
              <img
                key={gameId}
                src={gameArt(gameId).vertical}
                alt=""
                decoding="async"
                onLoad={() => setLoaded((count) => count + 1)}
                className="h-[440px] w-[330px] max-w-none rounded-3xl object-cover"
              />
            ))}
          </div>
        ))}
      </div>
      <div className="absolute inset-0 bg-radial from-zl-stage/85 from-25% to-zl-stage/35" />
    </div>
  );
}
