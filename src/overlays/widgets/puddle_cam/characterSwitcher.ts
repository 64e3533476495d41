import { createModelCache } from '../../../models/modelCache.ts';
import type { HostLine } from '../../../shared/records/cohost.ts';
import type { HostCharacter, CharacterOptions } from './character.ts';
import { createHumanCohost, tuneMaterials } from './person.ts';
import { createPuddle } from './puddle.ts';

export type CharacterId = NonNullable<HostLine['host']>;
export const HOSTS: Readonly<Record<CharacterId, string>> = {
  puddle: 'Puddle',
  maya: 'Maya',
  leo: 'Leo',
  hana: 'Hana',
};
export const readCharacterId = (id: unknown): CharacterId =>
  (Object.keys(HOSTS) as CharacterId[]).find((hostId) => hostId === id) ?? 'puddle';

/**
 * How long a line waits until its character has loaded, in ms. After that, the character on screen speaks the
 * line.
 */
const MAX_WAIT_MS = 3_000;

interface ShownCharacter {
  id: CharacterId;
  character: HostCharacter;
  dispose(): void;
}

interface PendingCharacter {
  id: CharacterId;
  whenShown: Promise<void>;
}

/**
 * Loads and shows the co-host's characters: Puddle, and several persons. Puddle is built in code and needs no
 * model file. So Puddle is shown first, and also if the model of a person can't be loaded.
 */
export function createCharacterSwitcher(
  options: CharacterOptions,
  onShown: (character: HostCharacter, id: CharacterId) => void,
) {
  const models = createModelCache({ prepare: tuneMaterials });
  let shownCharacter: ShownCharacter | null = null;
  let pendingCharacter: PendingCharacter | null = null;

  const show = (newCharacter: ShownCharacter) => {
    const previousCharacter = shownCharacter;
    shownCharacter = newCharacter;
    onShown(newCharacter.character, newCharacter.id);
    previousCharacter?.dispose();
  };
  const showPuddle = () => {
    if (shownCharacter?.id === 'puddle') return;
    const character = createPuddle(options);
    character.group.position.y = 0.02;
    show({ id: 'puddle', character, dispose: character.dispose });
  };
  const load = async (id: CharacterId, isStillWanted: () => boolean) => {
    const model = await models.load(`../puddle-hosts/${id}.glb`);
    if (!isStillWanted()) return model?.dispose();
    pendingCharacter = null;
    if (!model) return showPuddle();
    const character = createHumanCohost(model.object, options);
    show({
      id,
      character,
      dispose() {
        character.dispose();
        model.dispose();
      },
    });
  };

  showPuddle();
  return {
    /**
     * Shows a character. The promise resolves when the character is on screen. If the character can't be
     * loaded, Puddle is shown instead. If loading takes longer than `MAX_WAIT_MS`, the promise resolves
     * early, and the character appears later.
     */
    async showCharacter(id: CharacterId): Promise<void> {
      if (pendingCharacter?.id === id) return pendingCharacter.whenShown;
      pendingCharacter = null;
      if (shownCharacter?.id === id) return;
      if (id === 'puddle') return showPuddle();
      const request: PendingCharacter = { id, whenShown: Promise.resolve() };
      pendingCharacter = request;
      const timeout = new Promise<void>((resolve) => setTimeout(resolve, MAX_WAIT_MS));
      request.whenShown = Promise.race([load(id, () => pendingCharacter === request), timeout]);
      await request.whenShown;
    },
    get character() {
      return shownCharacter?.character;
    },
    get id() {
      return shownCharacter?.id ?? 'puddle';
    },
  };
}
