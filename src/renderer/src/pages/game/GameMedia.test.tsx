// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { requestGameLaunch } from '../../data/games/localGames.ts';
import { GameMedia } from './GameMedia.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new Error('blocked'));

const show = (media: Omit<Parameters<typeof GameMedia>[0], 'title'>) => {
  const host = document.body.appendChild(document.createElement('div'));
  act(() => createRoot(host).render(<GameMedia title="Vault Grab" {...media} />));
  const button = (name: string) => host.querySelector<HTMLElement>(`[aria-label="${name}"]`);
  return {
    host,
    button,
    press: (name: string) => act(() => button(name)?.click()),
    current: () => host.querySelector('[aria-current=true]')?.getAttribute('aria-label'),
  };
};

test('the trailer comes first and plays; back from it lies the last screenshot, which has no sound', () => {
  const media = show({ images: ['1.jpg', '2.jpg', '3.jpg'], video: { src: 'film.mp4' } });
  expect(play).toHaveBeenCalledOnce();
  expect(media.current()).toBe('Go to the trailer');
  media.press('Turn the trailer sound on');
  expect(media.button('Turn the trailer sound off')?.getAttribute('aria-pressed')).toBe('true');
  media.press('Previous screenshot');
  expect(media.current()).toBe('Go to screenshot 3');
  expect(media.button('Turn the trailer sound off')).toBeNull();
  media.press('Next screenshot');
  expect(media.current()).toBe('Go to the trailer');
});

test('a game that starts mutes the trailer, which viewers would hear', () => {
  const media = show({ images: [], video: { src: 'film.mp4' } });
  media.press('Turn the trailer sound on');
  act(() => void requestGameLaunch({ gameId: 'kite-loop', lang: 'en' }, () => new Promise(() => {})));
  expect(media.button('Turn the trailer sound on')).not.toBeNull();
});

test('files that are missing leave no black picture, and no sound to turn on', () => {
  const media = show({ images: ['1.jpg', '2.jpg', '3.jpg'], video: { src: 'film.mp4' } });
  for (const lost of ['video', '[src="2.jpg"]'])
    act(() => void media.host.querySelector(lost)?.dispatchEvent(new Event('error')));
  expect(media.button('Turn the trailer sound on')).toBeNull();
  expect(media.current()).toBe('Go to screenshot 1');
  media.press('Previous screenshot');
  expect(media.host.querySelector('[aria-hidden=false]')?.getAttribute('src')).toBe('3.jpg');
});

test('the trailer stops when the computer is to keep still, and the keyboard plays it', () => {
  let isStill = false;
  const told = new EventTarget();
  vi.stubGlobal('matchMedia', () => Object.assign(told, { matches: isStill }));
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause');
  const { host } = show({ images: ['1.jpg'], video: { src: 'film.mp4' } });
  expect(pause).not.toHaveBeenCalled();
  isStill = true;
  act(() => void told.dispatchEvent(new Event('change')));
  expect(pause).toHaveBeenCalledOnce();
  play.mockClear();
  act(() => {
    host.querySelector('video')?.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true }));
  });
  expect(play).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
});

test('a single picture has nothing to choose from, and no picture is nothing', () => {
  expect(show({ images: ['1.jpg'] }).host.querySelectorAll('button')).toHaveLength(0);
  expect(show({ images: [] }).host.innerHTML).toBe('');
});

test.for([
  [40, 1],
  [41, 3],
  [-41, 2],
])('a touch that moves by %i px leads to picture %i', ([way = 0, picture]) => {
  const { host, current } = show({ images: ['1.jpg', '2.jpg', '3.jpg'] });
  const touch = (kind: string, clientX: number) => {
    const event = new Event(kind, { bubbles: true });
    act(
      () =>
        void host.firstChild?.dispatchEvent(
          Object.assign(event, { touches: [{ clientX }], changedTouches: [{ clientX }] }),
        ),
    );
  };
  touch('touchstart', 100);
  touch('touchend', 100 + way);
  expect(current()).toBe(`Go to screenshot ${picture}`);
});
