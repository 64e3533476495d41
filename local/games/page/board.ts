/*
 * Turns the actions of a game into cards that name what fires them, and flashes a card on request.
 * `show` replaces the map of cards as well as the list on the page, and `fired` finds its card
 * through that map. It therefore does nothing for an action that the last `show` did not contain.
 */
import { BINDING_OFF } from '../../../src/shared/bindingValue.ts';
import type { GameAction, GameGift } from './gameFacts.ts';
import { EFFECTS } from './stage/effects.ts';

const element = <T extends keyof HTMLElementTagNameMap>(tag: T, text = '') =>
  Object.assign(document.createElement(tag), { textContent: text });

/**
 * The trigger types named here are described first. Any other type falls through to the texts for
 * gifts.
 */
function triggerText({ gift, trigger }: GameAction, name: string | undefined): string {
  if (trigger?.type === 'likes') return `every ${trigger.threshold} likes`;
  if (trigger?.type === 'likesUser') return `every ${trigger.threshold} likes of one viewer`;
  if (trigger?.type === 'followGoal') return `every ${trigger.threshold} follows`;
  if (trigger?.type === 'follow') return 'every follow';
  // What isn't fired by a gift is fired by the launcher.
  if (gift === BINDING_OFF) return 'set in the launcher';
  // `name` is undefined if the gift is not in the list. Its id is shown then, unless that is 0 or
  // absent.
  return name ?? (gift ? `gift ${gift}` : 'no gift yet');
}

export interface Board {
  show(actions: readonly GameAction[]): void;
  fired(actionId: string): void;
}

/** Every action with the gift that fires it. */
export function createBoard(list: HTMLElement, gifts: readonly GameGift[], isTeamGame: boolean): Board {
  const byId = new Map(gifts.map((gift) => [gift.id, gift]));
  let cards = new Map<string, { card: HTMLElement; flash: Animation | null }>();
  return {
    show(actions) {
      cards = new Map(
        actions.map((action) => {
          const card = element('li');
          const gift = action.trigger ? undefined : byId.get(action.gift ?? 0);
          const { blocks, wins } = EFFECTS[action.effect];
          // An effect that takes all blocks has null here and is treated as harmful. For the
          // others, the sign of the sum decides, so an effect on wins alone also gives the card a
          // colour.
          const direction = blocks === null ? -1 : blocks + wins;
          card.className = direction > 0 ? 'help' : direction < 0 ? 'hurt' : '';
          if (!action.trigger && !gift) card.classList.add('off');
          // `likes` and `likesUser` share the heart because both begin with `likes`. Every other
          // card without a gift shows `+1`.
          const icon = gift
            ? element('img')
            : element('span', action.trigger?.type.startsWith('likes') ? '♥' : '+1');
          if (icon instanceof HTMLImageElement && gift) icon.src = pictureAddress(gift);
          // The team is read from the end of the id: `planks_b` gives `b`, which is shown as Team
          // 2.
          const team = isTeamGame ? /_([ab])$/.exec(action.id)?.[1] : undefined;
          const words = element('div');
          const from = team ? ` · Team ${team === 'a' ? 1 : 2}` : '';
          words.append(element('b', action.label), element('small', triggerText(action, gift?.name) + from));
          card.append(icon, words);
          return [action.id, { card, flash: null }];
        }),
      );
      // All old cards leave the page in this one call, and their animations are dropped with the
      // old map.
      list.replaceChildren(...[...cards.values()].map(({ card }) => card));
    },
    // A call during a running flash changes nothing. The flash starts again only after it has
    // finished.
    fired(actionId) {
      const entry = cards.get(actionId);
      if (!entry) return;
      const lit = { background: 'var(--tone)', color: 'var(--ink)', scale: 1.07 };
      // One for each card: a new one for each of 500 gifts a second would stop the game.
      if (!entry.flash) entry.flash = entry.card.animate([{}, { ...lit, offset: 0.2 }, {}], 700);
      else if (entry.flash.playState === 'finished') entry.flash.play();
    },
  };
}

/**
 * Encoding keeps characters such as `#` and `%` in the SVG from being read as parts of the URL.
 */
export const pictureAddress = ({ picture }: GameGift) => `data:image/svg+xml,${encodeURIComponent(picture)}`;
