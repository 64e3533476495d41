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

/** Whoever takes longer than this to load is no longer waited for. */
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

/** Whoever is on screen. Somebody always is: Puddle steps in while a person is loaded, and when they can't be. */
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
     * Ends when they are on screen, or Puddle is in their place. Whoever asks meanwhile joins. Who takes too long for
     * that still comes, and until then somebody else speaks.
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
