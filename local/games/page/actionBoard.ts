/*
 * Shows a game's actions as a list of cards and lets a card flash when its action fires.
 * `createActionBoard` keeps a map from action id to card. `setActions` rebuilds that map and the
 * visible list together, and `highlight` looks the card up in it, so an id that was not in the
 * latest `setActions` call is ignored.
 */
import { triggerTypeOf } from '../../../src/shared/actions/triggerTypes.ts';
import { BINDING_OFF } from '../../../src/shared/bindingValues.ts';
import type { GameAction, GameGift } from './gameConfig.ts';
import { EFFECTS } from './stage/effects.ts';

const createElement = <T extends keyof HTMLElementTagNameMap>(tag: T, text = '') =>
  Object.assign(document.createElement(tag), { textContent: text });

/**
 * A trigger takes precedence over a gift. With a threshold of 50 and the unit `likes`, the text is
 * `every 50 likes`.
 */
function describeActionTrigger({ gift, trigger }: GameAction, giftName: string | undefined): string {
  if (trigger) {
    const { label, unit, isPerViewer } = triggerTypeOf(trigger.type);
    return 'threshold' in trigger
      ? `every ${trigger.threshold} ${unit}${isPerViewer ? ' of one viewer' : ''}`
      : `every ${label.toLowerCase()}`;
  }
  // `BINDING_OFF` means that no gift fires this action. The launcher may fire it for something else, such as
  // likes.
  if (gift === BINDING_OFF) return 'set in the launcher';
  // A gift that is missing from the list is shown by its id. An id of 0 counts as no gift.
  return giftName ?? (gift ? `gift ${gift}` : 'no gift yet');
}

export interface ActionBoard {
  setActions(actions: readonly GameAction[]): void;
  /** Lets the action's card flash. */
  highlight(actionId: string): void;
}

/** The list of all actions, each with the gift that fires it. */
export function createActionBoard(
  list: HTMLElement,
  gifts: readonly GameGift[],
  isTeamGame: boolean,
): ActionBoard {
  const giftsById = new Map(gifts.map((gift) => [gift.id, gift]));
  let cards = new Map<string, { card: HTMLElement; animation: Animation | null }>();
  return {
    setActions(actions) {
      cards = new Map(
        actions.map((action) => {
          const card = createElement('li');
          const gift = action.trigger ? undefined : giftsById.get(action.gift ?? 0);
          const { blockDirection, winDirection } = EFFECTS[action.effect];
          // Null stands for the removal of all blocks and counts as harm. Otherwise the two
          // directions are added: -1 and 0 give `hurt`, and a sum of 0 leaves the card neutral.
          const benefit = blockDirection === null ? -1 : blockDirection + winDirection;
          card.className = benefit > 0 ? 'help' : benefit < 0 ? 'hurt' : '';
          if (!action.trigger && !gift) card.classList.add('off');
          const icon = gift
            ? createElement('img')
            : createElement(
                'span',
                triggerTypeOf(action.trigger?.type).countedEvent === 'tiktok:like' ? '♥' : '+1',
              );
          if (icon instanceof HTMLImageElement && gift) icon.src = getPictureUrl(gift);
          // In a team game, `heal_a` belongs to Team 1 and `heal_b` to Team 2. Elsewhere such an
          // ending has no meaning.
          const team = isTeamGame ? /_([ab])$/.exec(action.id)?.[1] : undefined;
          const textBlock = createElement('div');
          const teamText = team ? ` · Team ${team === 'a' ? 1 : 2}` : '';
          textBlock.append(
            createElement('b', action.label),
            createElement('small', describeActionTrigger(action, gift?.name) + teamText),
          );
          card.append(icon, textBlock);
          return [action.id, { card, animation: null }];
        }),
      );
      // The map keeps the order of `actions`. If two actions share an id, only the later one gets
      // a card.
      list.replaceChildren(...[...cards.values()].map(({ card }) => card));
    },
    highlight(actionId) {
      const entry = cards.get(actionId);
      if (!entry) return;
      // Only the middle keyframe has this style, so the card is brightest after 140 of the 700 ms
      // and then returns to its own look.
      const highlightStyle = { background: 'var(--tone)', color: 'var(--ink)', scale: 1.07 };
      // Use the same animation again: up to 500 gifts a second may arrive, and creating an animation for each
      // would freeze the game.
      if (!entry.animation)
        entry.animation = entry.card.animate([{}, { ...highlightStyle, offset: 0.2 }, {}], 700);
      else if (entry.animation.playState === 'finished') entry.animation.play();
    },
  };
}

/**
 * The SVG text must be encoded, because a `#` in it would otherwise end the data of the URL.
 */
export const getPictureUrl = ({ picture }: GameGift) => `data:image/svg+xml,${encodeURIComponent(picture)}`;
