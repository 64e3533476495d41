import { useEffect, useRef, useState, type SyntheticEvent, type TouchEvent } from 'react';
import type { GameTrailer } from '../../cards/gameMedia.ts';
import { usePrefersReducedMotion } from '../../cards/prefersReducedMotion.ts';
import { useStore } from '../../data/createStore.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import { isLauncherHidden } from '../../data/launcher/isLauncherHidden.ts';
import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

interface GameMediaProps {
  /** The URLs of the screenshots. */
  images: readonly string[];
  title: string;
  video?: GameTrailer | undefined;
}

/** A touch must move further than this to count as a swipe, in px. */
const MIN_SWIPE_PX = 40;
const playOrPause = ({ currentTarget: videoElement }: SyntheticEvent<HTMLVideoElement>) =>
  videoElement.paused ? void videoElement.play().catch(() => {}) : videoElement.pause();

const ROUND_BUTTON_CLASSES =
  'focus-ring absolute flex items-center justify-center rounded-full bg-black/60 text-white hover:bg-black/80';

/** The game's trailer, then its screenshots. */
export function GameMedia({ title, ...media }: GameMediaProps) {
  const player = useRef<HTMLVideoElement>(null);
  const touchStart = useRef(0);
  const [slideIndex, setSlideIndex] = useState(0);
  const [isMuted, setMuted] = useState(true);
  const isMotionReduced = usePrefersReducedMotion();
  const isGameRunning = useLocalGames(
    ({ running, launchingGameId }) => running.game || launchingGameId !== null,
  );
  const [wasGameRunning, setWasGameRunning] = useState(isGameRunning);
  if (isGameRunning !== wasGameRunning) {
    setWasGameRunning(isGameRunning);
    // Mute the trailer when a game starts: otherwise viewers would hear it on the stream.
    if (isGameRunning) setMuted(true);
  }

  /**
   * The URLs of files that couldn't be loaded, for example because the installation is damaged. They are left
   * out, because they would appear as black pictures.
   */
  const [brokenFiles, setBrokenFiles] = useState<readonly string[]>([]);
  const markAsBroken = (src: string) => () => setBrokenFiles((urls) => [...urls, src]);
  const images = media.images.filter((image) => !brokenFiles.includes(image));
  const video = media.video && !brokenFiles.includes(media.video.src) ? media.video : undefined;

  const firstImageIndex = video ? 1 : 0;
  const count = images.length + firstImageIndex;
  const isTrailerShown = video !== undefined && slideIndex === 0;
  const showSlide = (index: number) => setSlideIndex((index + count) % count);

  useEffect(() => {
    if (!isTrailerShown || isMotionReduced) player.current?.pause();
    else void player.current?.play().catch(() => {});
  }, [isTrailerShown, isMotionReduced]);

  const isLauncherInvisible = useStore(isLauncherHidden);
  // Pause the trailer while the launcher can't be seen.
  useEffect(() => {
    const videoElement = player.current;
    if (!isLauncherInvisible || !videoElement || videoElement.paused) return;
    videoElement.pause();
    return () => void videoElement.play().catch(() => {});
  }, [isLauncherInvisible]);

  if (count === 0) return null;
  const handleSwipe = ({ changedTouches }: TouchEvent) => {
    const distance = (changedTouches[0]?.clientX ?? 0) - touchStart.current;
    if (Math.abs(distance) > MIN_SWIPE_PX) showSlide(slideIndex + (distance < 0 ? 1 : -1));
  };
  const getSlideClasses = (index: number) =>
    classes(
      'absolute inset-0 size-full object-cover transition-opacity duration-300',
      index !== slideIndex && 'pointer-events-none opacity-0',
    );
  const thumbnails = [
    ...(video ? [{ image: video.poster, label: 'Go to the trailer' }] : []),
    ...images.map((image, index) => ({ image, label: `Go to screenshot ${index + 1}` })),
  ];
  return (
    <div
      className="group relative aspect-5/3 overflow-hidden rounded-2xl bg-black has-[video:focus-visible]:ring-2 has-[video:focus-visible]:ring-white/40"
      onTouchStart={({ touches }) => (touchStart.current = touches[0]?.clientX ?? 0)}
      onTouchEnd={handleSwipe}
    >
      {video && (
        // oxlint-disable-next-line jsx-a11y/media-has-caption -- the trailers contain no speech
        <video
          ref={player}
          src={video.src}
          poster={video.poster}
          muted={isMuted}
          loop
          playsInline
          preload="metadata"
          aria-label={`${title} trailer`}
          tabIndex={isTrailerShown ? 0 : -1}
          className={classes(getSlideClasses(0), 'outline-hidden')}
          onError={markAsBroken(video.src)}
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
          aria-hidden={index + firstImageIndex !== slideIndex}
          draggable={false}
          className={getSlideClasses(index + firstImageIndex)}
          onError={markAsBroken(image)}
        />
      ))}
      {isTrailerShown && (
        <button
          type="button"
          aria-label={isMuted ? 'Turn the trailer sound on' : 'Turn the trailer sound off'}
          aria-pressed={!isMuted}
          onClick={() => setMuted(!isMuted)}
          className={classes(ROUND_BUTTON_CLASSES, 'top-3 right-3 size-9')}
        >
          <Icon name="speaker" className="size-4" />
          {isMuted && <span aria-hidden className="absolute h-0.5 w-6 -rotate-45 bg-white" />}
        </button>
      )}
      {count > 1 && (
        <>
          {([-1, 1] as const).map((direction) => (
            <button
              key={direction}
              type="button"
              aria-label={direction < 0 ? 'Previous screenshot' : 'Next screenshot'}
              onClick={() => showSlide(slideIndex + direction)}
              className={classes(
                ROUND_BUTTON_CLASSES,
                'top-1/2 size-10 -translate-y-1/2 opacity-0 transition-opacity group-hover:opacity-100 focus-visible:opacity-100',
                direction < 0 ? 'left-3' : 'right-3',
              )}
            >
              <Icon name={direction < 0 ? 'chevronLeft' : 'chevronRight'} className="size-5" />
            </button>
          ))}
          <div className="absolute inset-x-0 bottom-3 flex justify-center gap-2">
            {thumbnails.map(({ image, label }, index) => (
              <button
                key={label}
                type="button"
                aria-label={label}
                aria-current={index === slideIndex}
                onClick={() => showSlide(index)}
                className={classes(
                  'focus-ring relative flex h-10 w-16 items-center justify-center overflow-hidden rounded-md bg-black ring-1',
                  index === slideIndex ? 'ring-white' : 'opacity-60 ring-white/25 hover:opacity-100',
                )}
              >
                {image && <img src={image} alt="" className="size-full object-cover" />}
                {index < firstImageIndex && <Icon name="play" className="absolute size-4 text-white" />}
              </button>
            ))}
          </div>
        </>
      )}
    </div>
  );
}
