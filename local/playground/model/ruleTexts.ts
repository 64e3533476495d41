import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import type { Rule } from './gameFile.ts';

type When = Rule['when'];
type Do = Rule['do'];

const describeTarget = (name = 'something') =>
  name.startsWith('#') ? `anything tagged ${name.slice(1)}` : name;
const formatSigned = (amount = 0) => (amount < 0 ? `−${-amount}` : `+${amount}`);

function describeTrigger({
  type,
  target: targetName,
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
      return `the player touches ${describeTarget(targetName)}`;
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
      return `the player squashes ${describeTarget(targetName)}`;
    case 'meter':
      return at === 0 ? `${meter ?? 'the meter'} runs out` : `${meter ?? 'the meter'} reaches ${at}`;
  }
}

function describeAction({
  type,
  amount,
  seconds,
  target: targetName,
  object,
  count = 1,
  text,
  meter,
  scale = 1,
}: Do): string {
  const duration = seconds ? ` for ${seconds} s` : '';
  switch (type) {
    case 'score':
      return `${formatSigned(amount)} points`;
    case 'move':
      return (amount ?? 0) < 0
        ? `push the player ${-(amount ?? 0)} m back`
        : `push the player ${amount ?? 1} m ahead`;
    case 'meter':
      return `${formatSigned(amount)} ${meter ?? 'meter'}`;
    case 'message':
      return `say “${text ?? ''}”`;
    case 'spawn':
      return `drop ${count} × ${object ?? '?'}`;
    case 'show':
    case 'hide':
    case 'toggle':
      return `${type} ${describeTarget(targetName)}${duration}`;
    case 'grow':
    case 'speed':
    case 'gravity':
      return `${type} × ${scale}${duration}`;
    case 'rescue':
      return 'bring back the score that was wiped';
    case 'reset':
      return 'back to the start';
    default:
      return `${type}${duration}`;
  }
}

/**
 * Returns an English text about a rule, in two parts: what fires it, and what it does. Example: `{ when: 'a
 * viewer sends Rose', does: '+5 points' }`.
 */
export function describeRule({ when, do: firstAction, then, pick }: Rule): { when: string; does: string } {
  const actionTexts = [firstAction, ...(then ?? [])].map(describeAction);
  return { when: describeTrigger(when), does: actionTexts.join(pick === 'one' ? ', or ' : ', then ') };
}
