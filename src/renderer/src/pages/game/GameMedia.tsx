import { useEffect, useRef, useState, type SyntheticEvent, type TouchEvent } from 'react';
import type { GameTrailer } from '../../cards/gameMedia.ts';
import { usePrefersReducedMotion } from '../../cards/prefersReducedMotion.ts';
import { useStore } from '../../data/createStore.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import { isLauncherHidden } from '../../data/launcher/isLauncherHidden.ts';
import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

interface GameMediaProps {
  /** Addresses of screenshots. */
  images: readonly string[];
  title: string;
  video?: GameTrailer | undefined;
}

/** A shorter touch is no swipe, in px. */
const SWIPE = 40;
const playOrPause = ({ currentTarget: film }: SyntheticEvent<HTMLVideoElement>) =>
  film.paused ? void film.play().catch(() => {}) : film.pause();

const ROUND =
  'focus-ring absolute flex items-center justify-center rounded-full bg-black/60 text-white hover:bg-black/80';

/** The game's trailer, then its screenshots. */
export function GameMedia({ title, ...media }: GameMediaProps) {
  const player = useRef<HTMLVideoElement>(null);
  const touchStart = useRef(0);
  const [shown, show] = useState(0);
  const [isMuted, setMuted] = useState(true);
  const isStill = usePrefersReducedMotion();
  const isPlaying = useLocalGames(({ running, launching }) => running.game || launching !== null);
  const [wasPlaying, setWasPlaying] = useState(isPlaying);
  if (isPlaying !== wasPlaying) {
    setWasPlaying(isPlaying);
    // Viewers would hear it under the game.
    if (isPlaying) setMuted(true);
  }

  /** Files that the installation has lost: none of them leaves a black picture. */
  const [lost, setLost] = useState<readonly string[]>([]);
  const lose = (src: string) => () => setLost((known) => [...known, src]);
  const images = media.images.filter((image) => !lost.includes(image));
  const video = media.video && !lost.includes(media.video.src) ? media.video : undefined;

  const first = video ? 1 : 0;
  const count = images.length + first;
  const isTrailer = video !== undefined && shown === 0;
  const go = (slide: number) => show((slide + count) % count);

  useEffect(() => {
    if (!isTrailer || isStill) player.current?.pause();
    else void player.current?.play().catch(() => {});
  }, [isTrailer, isStill]);

  const isBehind = useStore(isLauncherHidden);
  useEffect(() => {
    const film = player.current;
    if (!isBehind || !film || film.paused) return;
    film.pause();
    return () => void film.play().catch(() => {});
  }, [isBehind]);

  if (count === 0) return null;
  const swipe = ({ changedTouches }: TouchEvent) => {
    const way = (changedTouches[0]?.clientX ?? 0) - touchStart.current;
    if (Math.abs(way) > SWIPE) go(shown + (way < 0 ? 1 : -1));
  };
  const slide = (index: number) =>
    classes(
      'absolute inset-0 size-full object-cover transition-opacity duration-300',
      index !== shown && 'pointer-events-none opacity-0',
    );
  const thumbnails = [
    ...(video ? [{ image: video.poster, label: 'Go to the trailer' }] : []),
    ...images.map((image, index) => ({ image, label: `Go to screenshot ${index + 1}` })),
  ];
  return (
    <div
      className="group relative aspect-5/3 overflow-hidden rounded-2xl bg-black has-[video:focus-visible]:ring-2 has-[video:focus-visible]:ring-white/40"
      onTouchStart={({ touches }) => (touchStart.current = touches[0]?.clientX ?? 0)}
      onTouchEnd={swipe}
    >
      {video && (
        // oxlint-disable-next-line jsx-a11y/media-has-caption -- nobody speaks in it
        <video
          ref={player}
          src={video.src}
          poster={video.poster}
          muted={isMuted}
          loop
          playsInline
          preload="metadata"
          aria-label={`${title} trailer`}
          tabIndex={isTrailer ? 0 : -1}
          className={classes(slide(0), 'outline-hidden')}
          onError={lose(video.src)}
          onClick={playOrPause}
          onKeyDown={(event) => {
            if (event.key !== ' ' && event.key !== 'Enter') return;
            event.preventDefault();
            playOrPause(event);
          }}
        />
      )}
      {images.map((image, index) => (
        <img
          key={image}
          src={image}
          alt={`${title} screenshot ${index + 1}`}
          aria-hidden={index + first !== shown}
          draggable={false}
          className={slide(index + first)}
          onError={lose(image)}
        />
      ))}
      {isTrailer && (
        <button
          type="button"
          aria-label={isMuted ? 'Turn the trailer sound on' : 'Turn the trailer sound off'}
          aria-pressed={!isMuted}
          onClick={() => setMuted(!isMuted)}
          className={classes(ROUND, 'top-3 right-3 size-9')}
        >
          <Icon name="speaker" className="size-4" />
          {isMuted && <span aria-hidden className="absolute h-0.5 w-6 -rotate-45 bg-white" />}
        </button>
      )}
      {count > 1 && (
        <>
          {([-1, 1] as const).map((way) => (
            <button
              key={way}
              type="button"
              aria-label={way < 0 ? 'Previous screenshot' : 'Next screenshot'}
              onClick={() => go(shown + way)}
              className={classes(
                ROUND,
                'top-1/2 size-10 -translate-y-1/2 opacity-0 transition-opacity group-hover:opacity-100 focus-visible:opacity-100',
                way < 0 ? 'left-3' : 'right-3',
              )}
            >
              <Icon name={way < 0 ? 'chevronLeft' : 'chevronRight'} className="size-5" />
            </button>
          ))}
          <div className="absolute inset-x-0 bottom-3 flex justify-center gap-2">
            {thumbnails.map(({ image, label }, index) => (
              <button
                key={label}
                type="button"
                aria-label={label}
                aria-current={index === shown}
                onClick={() => go(index)}
                className={classes(
                  'focus-ring relative flex h-10 w-16 items-center justify-center overflow-hidden rounded-md bg-black ring-1',
                  index === shown ? 'ring-white' : 'opacity-60 ring-white/25 hover:opacity-100',
                )}
              >
                {image && <img src={image} alt="" className="size-full object-cover" />}
                {index < first && <Icon name="play" className="absolute size-4 text-white" />}
              </button>
            ))}
          </div>
        </>
      )}
    </div>
  );
}
