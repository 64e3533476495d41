import { type Object3D, SkinnedMesh } from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import { disposeModel } from './disposeModel.ts';

export interface ModelCopy {
  /**
   * The copy, which can be moved and turned on its own. But all copies share their geometries and materials.
   * To change these, use `prepare`.
   */
  object: Object3D;
  /**
   * Call this when the copy is no longer needed. With the last copy, the model's graphics memory is freed.
   */
  dispose(): void;
}

export interface ModelCache {
  /**
   * Returns a copy of the model in a `.glb` file. The file is only loaded for the first copy. Resolves to
   * null if it can't be loaded. The next call then tries again.
   */
  load(url: string): Promise<ModelCopy | null>;
}

export interface ModelCacheOptions {
  /** Called once for each loaded model, before it is copied. */
  prepare?(model: Object3D): void;
  /** Replaces the loading of files in tests. */
  load?(url: string): Promise<Object3D>;
}

const loadFile = async (url: string) => (await new GLTFLoader().loadAsync(url)).scene;

/** Creates a cache for the models of a page. */
export function createModelCache({ prepare, load = loadFile }: ModelCacheOptions = {}): ModelCache {
  const entries = new Map<string, { loading: Promise<Object3D | null>; copyCount: number }>();

  const loadModel = async (url: string) => {
    try {
      const model = await load(url);
      prepare?.(model);
      return model;
    } catch (error) {
      console.warn(`The model ${url} can't be shown:`, error);
      return null;
    }
  };

  return {
    async load(url) {
      const entry = entries.get(url) ?? { loading: loadModel(url), copyCount: 0 };
      entries.set(url, entry);
      entry.copyCount++;
      const model = await entry.loading;
      const releaseModel = () => {
        entry.copyCount--;
        if (entry.copyCount > 0) return;
        entries.delete(url);
        if (model) disposeModel(model);
      };
      if (!model) {
        releaseModel();
        return null;
      }
      let isDisposed = false;
      const object = clone(model);
      return {
        object,
        dispose() {
          if (isDisposed) return;
          isDisposed = true;
          // Skeletons are the only part that copies don't share.
          object.traverse((part) => {
            if (part instanceof SkinnedMesh) part.skeleton.dispose();
          });
          releaseModel();
        },
      };
    },
  };
}
