import type { ReactNode } from 'react';
import type { FlagCode } from '../../../shared/languages.ts';

/** The corners of a five-pointed star with radius 1 around the origin, one point up. */
const STAR_POINTS = Array.from({ length: 10 }, (_, corner) => {
  const radius = corner % 2 === 0 ? 1 : 0.382;
  const angle = (corner * Math.PI) / 5;
  return `${(radius * Math.sin(angle)).toFixed(4)},${(-radius * Math.cos(angle)).toFixed(4)}`;
}).join(' ');

const flagStar = (x: number, y: number, radius: number, fill: string) => (
  <polygon
    key={`${x} ${y}`}
    points={STAR_POINTS}
    transform={`translate(${x} ${y}) scale(${radius})`}
    fill={fill}
  />
);

const field = (fill: string) => <rect width="30" height="20" fill={fill} />;

/**
 * Stripes of equal width. Each reaches to the end of the flag and is covered by the next one, so that no gaps
 * are visible between them.
 */
const bands = (direction: 'down' | 'across', fills: readonly string[]) =>
  fills.map((fill, index) => {
    const start = index / fills.length;
    return direction === 'down' ? (
      <rect key={index} y={20 * start} width="30" height={20 * (1 - start)} fill={fill} />
    ) : (
      <rect key={index} x={30 * start} width={30 * (1 - start)} height="20" fill={fill} />
    );
  });

/** Drawings of flags, by their code. Each is 30 units wide and 20 high. */
export const FLAG_DRAWINGS: Readonly<Record<FlagCode, ReactNode>> = {
  GB: (
    <>
      {field('#012169')}
      <path d="M0 0 30 20M30 0 0 20" stroke="#fff" strokeWidth="4" />
      <path d="M0 0 30 20M30 0 0 20" stroke="#C8102E" strokeWidth="2" />
      <path d="M15 0V20M0 10H30" stroke="#fff" strokeWidth="6.5" />
      <path d="M15 0V20M0 10H30" stroke="#C8102E" strokeWidth="4" />
    </>
  ),
  ID: bands('down', ['#CE1126', '#fff']),
  'ES-CT': bands(
    'down',
    Array.from({ length: 9 }, (_, band) => (band % 2 === 0 ? '#FCDD09' : '#DA121A')),
  ),
  DE: bands('down', ['#000', '#DD0000', '#FFCE00']),
  ES: (
    <>
      {field('#AA151B')}
      <rect y="5" width="30" height="10" fill="#F1BF00" />
    </>
  ),
  FR: bands('across', ['#002395', '#fff', '#ED2939']),
  IT: bands('across', ['#009246', '#fff', '#CE2B37']),
  BR: (
    <>
      {field('#009B3A')}
      <path d="M15 2.4 27.6 10 15 17.6 2.4 10Z" fill="#FEDF00" />
      <circle cx="15" cy="10" r="4.6" fill="#002776" />
      <path d="M10.7 8.3A6.4 6.4 0 0 1 19.4 7.6L19 8.9A5.2 5.2 0 0 0 11.2 9.5Z" fill="#fff" />
    </>
  ),
  TR: (
    <>
      {field('#E30A17')}
      <circle cx="11.5" cy="10" r="4.4" fill="#fff" />
      <circle cx="12.9" cy="10" r="3.5" fill="#E30A17" />
      {flagStar(17.6, 10, 1.9, '#fff')}
    </>
  ),
  RU: bands('down', ['#fff', '#0039A6', '#D52B1E']),
  JP: (
    <>
      {field('#fff')}
      <circle cx="15" cy="10" r="6" fill="#BC002D" />
    </>
  ),
  CN: (
    <>
      {field('#EE1C25')}
      {flagStar(5, 5, 3, '#FFDE00')}
      {flagStar(10, 2, 1, '#FFDE00')}
      {flagStar(12, 4.5, 1, '#FFDE00')}
      {flagStar(12, 7.5, 1, '#FFDE00')}
      {flagStar(10, 10, 1, '#FFDE00')}
    </>
  ),
};
