import { t } from '../../kit/kit.ts';

/** "RED WINS!", but "GIRLS WIN!": a team's name that ends in one S means several. */
export const winnersWords = (name: string): string => {
  const team = name.trim();
  return t(/[^s]s$/i.test(team) ? 'tug_war.winPlural' : 'tug_war.wins', { team });
};
