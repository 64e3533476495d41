import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import type { Rule } from './gameFile.ts';

type When = Rule['when'];
type Do = Rule['do'];

const target = (name = 'something') => (name.startsWith('#') ? `anything tagged ${name.slice(1)}` : name);
const signed = (amount = 0) => (amount < 0 ? `−${-amount}` : `+${amount}`);

function whenText({
  type,
  target: what,
  giftName,
  giftId,
  count = 1,
  seconds = 10,
  reach = 0,
  meter,
  at = 0,
}: When): string {
  switch (type) {
    case 'touch':
      return `the player touches ${target(what)}`;
    case 'gift':
      return `a viewer sends ${giftName ?? ROOM_GIFTS.find(({ id }) => id === giftId)?.name ?? `gift ${giftId ?? '?'}`}`;
    case 'likes':
      return `viewers send ${count} likes`;
    case 'likesUser':
      return `one viewer sends ${count} likes`;
    case 'follow':
      return 'somebody follows';
    case 'followGoal':
      return `${count} viewers follow`;
    case 'every':
      return `${seconds} seconds have passed, again and again`;
    case 'score':
      return `the score reaches ${reach}`;
    case 'start':
      return 'the round starts';
    case 'fall':
      return 'the player falls';
    case 'timeup':
      return 'the time is up';
    case 'stomp':
      return `the player squashes ${target(what)}`;
    case 'meter':
      return at === 0 ? `${meter ?? 'the meter'} runs out` : `${meter ?? 'the meter'} reaches ${at}`;
  }
}

function doText({
  type,
  amount,
  seconds,
  target: what,
  object,
  count = 1,
  text,
  meter,
  scale = 1,
}: Do): string {
  const during = seconds ? ` for ${seconds} s` : '';
  switch (type) {
    case 'score':
      return `${signed(amount)} points`;
    case 'move':
      return (amount ?? 0) < 0
        ? `push the player ${-(amount ?? 0)} m back`
        : `push the player ${amount ?? 1} m ahead`;
    case 'meter':
      return `${signed(amount)} ${meter ?? 'meter'}`;
    case 'message':
      return `say “${text ?? ''}”`;
    case 'spawn':
      return `drop ${count} × ${object ?? '?'}`;
    case 'show':
    case 'hide':
    case 'toggle':
      return `${type} ${target(what)}${during}`;
    case 'grow':
    case 'speed':
    case 'gravity':
      return `${type} × ${scale}${during}`;
    case 'rescue':
      return 'bring back the score that was wiped';
    case 'reset':
      return 'back to the start';
    default:
      return `${type}${during}`;
  }
}

/** A rule as the editor tells it. */
export function sentenceOf({ when, do: first, then, pick }: Rule): { when: string; does: string } {
  const all = [first, ...(then ?? [])].map(doText);
  return { when: whenText(when), does: all.join(pick === 'one' ? ', or ' : ', then ') };
}
