import { type Face, face } from '../studio/face.ts';
import { metal } from '../studio/paint.ts';
import { group, post, type Placement } from '../studio/solids.ts';

/** A thick nail that stands upright. With `faceTraits`, it has a face. */
export const nail = (height: number, where: Placement = {}, faceTraits?: Face) => {
  const shaft = group([post(metal('#cdd7e6'), 0.34, 0.34, height, { edgeRadius: 0.05 })]);
  return group(
    [
      shaft,
      post(metal('#b3bfd2'), 0.72, 0.72, 0.3, { at: [0, height - 0.1, 0], edgeRadius: 0.12 }),
      faceTraits
        ? face(shaft, {
            eyesCentre: [0, height * 0.62],
            size: 0.5,
            eyeGap: 0.9,
            cheeks: '#ff9a8a',
            ...faceTraits,
          })
        : undefined,
    ],
    where,
  );
};
