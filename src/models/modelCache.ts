import { type Object3D, SkinnedMesh } from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import { disposeModel } from './disposeModel.ts';

export interface ModelCopy {
  /** A copy to place and turn. Shapes and materials are everybody's: change them in `prepare`. */
  object: Object3D;
  /** With the last copy goes all that the model holds on the graphics card. */
  dispose(): void;
}

export interface ModelCache {
  /**
   * Loads a `.glb` file, or joins those who have it or wait for it. Null when it can't be had; whoever asks later tries
   * again.
   */
  load(address: string): Promise<ModelCopy | null>;
}

export interface ModelCacheOptions {
  /** Done once to each loaded model, before anybody gets a copy. */
  prepare?(model: Object3D): void;
  load?(address: string): Promise<Object3D>;
}

const loadFile = async (address: string) => (await new GLTFLoader().loadAsync(address)).scene;

/** A page's models, each loaded once however many copies of it stand around. */
export function createModelCache({ prepare, load = loadFile }: ModelCacheOptions = {}): ModelCache {
  const shelf = new Map<string, { loading: Promise<Object3D | null>; takers: number }>();

  const fetchModel = async (address: string) => {
    try {
      const model = await load(address);
      prepare?.(model);
      return model;
    } catch (error) {
      console.warn(`The model ${address} can't be shown:`, error);
      return null;
    }
  };

  return {
    async load(address) {
      const entry = shelf.get(address) ?? { loading: fetchModel(address), takers: 0 };
      shelf.set(address, entry);
      entry.takers++;
      const model = await entry.loading;
      const leave = () => {
        entry.takers--;
        if (entry.takers > 0) return;
        shelf.delete(address);
        if (model) disposeModel(model);
      };
      if (!model) {
        leave();
        return null;
      }
      let isTaken = true;
      const thing = clone(model);
      return {
        object: thing,
        dispose() {
          if (!isTaken) return;
          isTaken = false;
          // Each copy has bones of its own.
          thing.traverse((part) => {
            if (part instanceof SkinnedMesh) part.skeleton.dispose();
          });
          leave();
        },
      };
    },
  };
}
