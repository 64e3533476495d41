import { type Cosmetics, nameColourOf } from '../data/account/cosmetics.ts';

/**
 * A person's name in the color that they have bought in the shop. `bdi` keeps a name in a right-to-left
 * script from changing the order of the text around it.
 */
export const PersonName = ({ name, cosmetics }: { name: string; cosmetics?: Cosmetics | undefined }) => (
  <bdi className="font-semibold wrap-anywhere text-white" style={{ color: nameColourOf(cosmetics) }}>
    {name}
  </bdi>
);
