import { createModelCache } from '../../../models/modelCache.ts';
import type { HostLine } from '../../../shared/records/cohost.ts';
import type { HostCharacter, HostOptions } from './hostCharacter.ts';
import { createPresenter, tuneMaterials } from './presenter.ts';
import { createPuddle } from './puddle.ts';

export type HostId = NonNullable<HostLine['host']>;
export const HOSTS: Readonly<Record<HostId, string>> = {
  puddle: 'Puddle',
  maya: 'Maya',
  leo: 'Leo',
  hana: 'Hana',
};
export const getHostId = (id: unknown): HostId =>
  (Object.keys(HOSTS) as HostId[]).find((hostId) => hostId === id) ?? 'puddle';

/** If a character takes longer to load, its line is spoken by the character on screen. In ms. */
const MAX_WAIT_MS = 3_000;

interface ShownHost {
  id: HostId;
  character: HostCharacter;
  dispose(): void;
}

interface PendingHost {
  id: HostId;
  whenShown: Promise<void>;
}

/**
 * Loads and shows the characters of the co-host. Puddle is built without a file, so it is shown first, and
 * whenever a person can't be loaded.
 */
export function createHosts(options: HostOptions, onShown: (character: HostCharacter, id: HostId) => void) {
  const models = createModelCache({ prepare: tuneMaterials });
  let shownHost: ShownHost | null = null;
  let pendingHost: PendingHost | null = null;

  const show = (newHost: ShownHost) => {
    const previousHost = shownHost;
    shownHost = newHost;
    onShown(newHost.character, newHost.id);
    previousHost?.dispose();
  };
  const showPuddle = () => {
    if (shownHost?.id === 'puddle') return;
    const character = createPuddle(options);
    character.group.position.y = 0.02;
    show({ id: 'puddle', character, dispose: character.dispose });
  };
  const load = async (id: HostId, isStillWanted: () => boolean) => {
    const model = await models.load(`../puddle-hosts/${id}.glb`);
    if (!isStillWanted()) return model?.dispose();
    pendingHost = null;
    if (!model) return showPuddle();
    const character = createPresenter(model.object, options);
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
     * Shows a character. The promise resolves when the character is on screen, or when Puddle has replaced
     * it. It also resolves after `MAX_WAIT_MS`: the character still appears as soon as it has loaded.
     */
    async showHost(id: HostId): Promise<void> {
      if (pendingHost?.id === id) return pendingHost.whenShown;
      pendingHost = null;
      if (shownHost?.id === id) return;
      if (id === 'puddle') return showPuddle();
      const request: PendingHost = { id, whenShown: Promise.resolve() };
      pendingHost = request;
      const timeout = new Promise<void>((resolve) => setTimeout(resolve, MAX_WAIT_MS));
      request.whenShown = Promise.race([load(id, () => pendingHost === request), timeout]);
      await request.whenShown;
    },
    get character() {
      return shownHost?.character;
    },
    get id() {
      return shownHost?.id ?? 'puddle';
    },
  };
}
