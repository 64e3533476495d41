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
export const hostOf = (id: unknown): HostId =>
  (Object.keys(HOSTS) as HostId[]).find((known) => known === id) ?? 'puddle';

/** Whoever takes longer than this to load is no longer waited for. */
const PATIENCE_MS = 3_000;

interface Mounted {
  id: HostId;
  character: HostCharacter;
  free(): void;
}

interface Loading {
  id: HostId;
  done: Promise<void>;
}

/** Whoever is on screen. Somebody always is: Puddle steps in while a person is loaded, and when they can't be. */
export function createHosts(options: HostOptions, mount: (character: HostCharacter, id: HostId) => void) {
  const shelf = createModelCache({ prepare: tuneMaterials });
  let shown: Mounted | null = null;
  let loading: Loading | null = null;

  const show = (next: Mounted) => {
    const before = shown;
    shown = next;
    mount(next.character, next.id);
    before?.free();
  };
  const showPuddle = () => {
    if (shown?.id === 'puddle') return;
    const character = createPuddle(options);
    character.group.position.y = 0.02;
    show({ id: 'puddle', character, free: character.dispose });
  };
  const load = async (id: HostId, isWanted: () => boolean) => {
    const model = await shelf.load(`../puddle-hosts/${id}.glb`);
    if (!isWanted()) return model?.dispose();
    loading = null;
    if (!model) return showPuddle();
    const character = createPresenter(model.object, options);
    show({
      id,
      character,
      free() {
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
    async set(id: HostId): Promise<void> {
      if (loading?.id === id) return loading.done;
      loading = null;
      if (shown?.id === id) return;
      if (id === 'puddle') return showPuddle();
      const own: Loading = { id, done: Promise.resolve() };
      loading = own;
      const patience = new Promise<void>((done) => setTimeout(done, PATIENCE_MS));
      own.done = Promise.race([load(id, () => loading === own), patience]);
      await own.done;
    },
    get character() {
      return shown?.character;
    },
    get id() {
      return shown?.id ?? 'puddle';
    },
  };
}
