// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { ignoreAccidentalDoubleClicks } from './ignoreAccidentalDoubleClicks.ts';

const clickOn = (button: HTMLElement | null | undefined, detail: number, timeStamp = 0) => {
  for (const type of ['mousedown', 'click']) {
    const event = new MouseEvent(type, { bubbles: true, cancelable: true, detail });
    button?.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }));
  }
};

test('further quick clicks neither select anything in the dialog that the first click has opened, nor undo the first click', () => {
  const stop = ignoreAccidentalDoubleClicks();
  document.body.innerHTML = '<button>Connect</button><div role="dialog"><button>Alien</button></div>';
  const [field, card] = document.querySelectorAll('button');
  const onCardClick = vi.fn();
  card?.addEventListener('click', onCardClick);
  clickOn(field, 1);
  for (const detail of [2, 3, 4]) clickOn(card, detail);
  expect(onCardClick).not.toHaveBeenCalled();
  clickOn(card, 1);
  expect(onCardClick).toHaveBeenCalledOnce();
  // The side buttons of a mouse must do nothing, not even in lists that react to `mousedown`.
  const onMouseDown = vi.fn();
  card?.addEventListener('mousedown', onMouseDown);
  for (const button of [3, 4]) {
    const thumb = new MouseEvent('mousedown', { bubbles: true, cancelable: true, button });
    card?.dispatchEvent(thumb);
    // The event must be cancelled, so that the browser leaves the focus where the streamer is typing.
    expect(thumb.defaultPrevented).toBe(true);
  }
  expect(onMouseDown).not.toHaveBeenCalled();

  const toggle = vi.fn(() => field?.replaceChildren('Disconnect'));
  field?.addEventListener('click', toggle);
  for (const detail of [1, 2, 3, 4]) clickOn(field, detail);
  expect(toggle).toHaveBeenCalledOnce();
  clickOn(field, 1);
  expect(toggle).toHaveBeenCalledTimes(2);
  stop();
});

test('a double click on "Next" goes one step, slower clicks one step each', () => {
  const stop = ignoreAccidentalDoubleClicks();
  document.body.innerHTML = '<div role="dialog" aria-label="Step 0"><button>Next</button></div>';
  const next = document.querySelector('button');
  const goToNextStep = vi.fn(() =>
    next?.parentElement?.setAttribute('aria-label', `Step ${goToNextStep.mock.calls.length}`),
  );
  next?.addEventListener('click', goToNextStep);
  clickOn(next, 1, 1000);
  clickOn(next, 2, 1150);
  expect(goToNextStep).toHaveBeenCalledOnce();
  clickOn(next, 3, 1400);
  clickOn(next, 3, 1800);
  expect(goToNextStep).toHaveBeenCalledTimes(3);
  stop();
});
