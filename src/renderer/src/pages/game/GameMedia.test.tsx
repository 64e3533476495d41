// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { requestGameLaunch } from '../../data/games/localGames.ts';
import { GameMedia } from './GameMedia.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new Error('blocked'));

const renderMedia = (media: Omit<Parameters<typeof GameMedia>[0], 'title'>) => {
  const host = document.body.appendChild(document.createElement('div'));
  act(() => createRoot(host).render(<GameMedia title="Vault Grab" {...media} />));
  const findButton = (name: string) => host.querySelector<HTMLElement>(`[aria-label="${name}"]`);
  return {
    host,
    findButton,
    click: (name: string) => act(() => findButton(name)?.click()),
    getSelectedLabel: () => host.querySelector('[aria-current=true]')?.getAttribute('aria-label'),
  };
};

test('the trailer comes first and plays; the last screenshot comes before it, without a sound button', () => {
  const media = renderMedia({ images: ['1.jpg', '2.jpg', '3.jpg'], video: { src: 'film.mp4' } });
  expect(play).toHaveBeenCalledOnce();
  expect(media.getSelectedLabel()).toBe('Go to the trailer');
  media.click('Turn the trailer sound on');
  expect(media.findButton('Turn the trailer sound off')?.getAttribute('aria-pressed')).toBe('true');
  media.click('Previous screenshot');
  expect(media.getSelectedLabel()).toBe('Go to screenshot 3');
  expect(media.findButton('Turn the trailer sound off')).toBeNull();
  media.click('Next screenshot');
  expect(media.getSelectedLabel()).toBe('Go to the trailer');
});

test('the trailer is muted when a game starts, because viewers would hear it', () => {
  const media = renderMedia({ images: [], video: { src: 'film.mp4' } });
  media.click('Turn the trailer sound on');
  act(() => void requestGameLaunch({ gameId: 'kite-loop', lang: 'en' }, () => new Promise(() => {})));
  expect(media.findButton('Turn the trailer sound on')).not.toBeNull();
});

test('missing files are left out: no black picture, and no sound button for a missing trailer', () => {
  const media = renderMedia({ images: ['1.jpg', '2.jpg', '3.jpg'], video: { src: 'film.mp4' } });
  for (const selector of ['video', '[src="2.jpg"]'])
    act(() => void media.host.querySelector(selector)?.dispatchEvent(new Event('error')));
  expect(media.findButton('Turn the trailer sound on')).toBeNull();
  expect(media.getSelectedLabel()).toBe('Go to screenshot 1');
  media.click('Previous screenshot');
  expect(media.host.querySelector('[aria-hidden=false]')?.getAttribute('src')).toBe('3.jpg');
});

test('the trailer pauses when animations are switched off in the system, and the space bar plays it', () => {
  let isMotionReduced = false;
  const mediaQuery = new EventTarget();
  vi.stubGlobal('matchMedia', () => Object.assign(mediaQuery, { matches: isMotionReduced }));
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause');
  const { host } = renderMedia({ images: ['1.jpg'], video: { src: 'film.mp4' } });
  expect(pause).not.toHaveBeenCalled();
  isMotionReduced = true;
  act(() => void mediaQuery.dispatchEvent(new Event('change')));
  expect(pause).toHaveBeenCalledOnce();
  play.mockClear();
  act(() => {
    host.querySelector('video')?.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true }));
  });
  expect(play).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
});

test('a single picture has no buttons, and nothing is rendered without pictures', () => {
  expect(renderMedia({ images: ['1.jpg'] }).host.querySelectorAll('button')).toHaveLength(0);
  expect(renderMedia({ images: [] }).host.innerHTML).toBe('');
});

test.for([
  [40, 1],
  [41, 3],
  [-41, 2],
])('after a swipe of %i px, screenshot %i is shown', ([distance = 0, picture]) => {
  const { host, getSelectedLabel } = renderMedia({ images: ['1.jpg', '2.jpg', '3.jpg'] });
  const touch = (type: string, clientX: number) => {
    const event = new Event(type, { bubbles: true });
    act(
      () =>
        void host.firstChild?.dispatchEvent(
          Object.assign(event, { touches: [{ clientX }], changedTouches: [{ clientX }] }),
        ),
    );
  };
  touch('touchstart', 100);
  touch('touchend', 100 + distance);
  expect(getSelectedLabel()).toBe(`Go to screenshot ${picture}`);
});
