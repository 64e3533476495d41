/** Types for a module that three.js includes without types. */
declare module 'three/addons/libs/meshopt_simplifier.module.js' {
  export const MeshoptSimplifier: {
    /**
     * Await this before calling: it resolves once the WebAssembly code is ready.
     */
    ready: Promise<void>;
    /**
     * Both sizes count numbers per vertex. `corners` is the target index count, which the `error`
     * limit can keep out of reach.
     */
    simplifyWithAttributes(
      faces: Uint32Array,
      places: Float32Array,
      placeSize: number,
      attributes: Float32Array,
      attributeSize: number,
      weights: readonly number[],
      locked: Uint8Array | null,
      corners: number,
      error: number,
      flags?: readonly ('LockBorder' | 'Prune' | 'Regularize' | 'Permissive')[],
    ): [Uint32Array, number];
  };
}
