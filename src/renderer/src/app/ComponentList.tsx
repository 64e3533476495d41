import type { ComponentType } from 'react';

/** Draws each of `surroundings.ts`'s parts in its place. */
export const Parts = ({ of: parts }: { of: Readonly<Record<string, ComponentType>> }) =>
  Object.entries(parts).map(([name, Part]) => <Part key={name} />);
