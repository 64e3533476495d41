/** A sound that the streamer can choose. */
export interface SoundCatalogEntry {
  /**
   * `ZLPack` and `ZLSynth` look sounds up by this key, and a recorded sound's file name is built
   * from it. It must be unique within its list, because the maps keep only the last entry of a
   * duplicate. The recorded and the synthesized list may share an id, such as "ding". A rule that
   * asks for an unknown id stays silent.
   */
  id: string;
  /**
   * The name to show. `ZLPack` and `ZLSynth` find sounds by `id`, so a new label doesn't change
   * which sound plays.
   */
  label: string;
  /**
   * A plain string, so the type check doesn't notice a misspelt group. The synthesized sounds
   * repeat names from `GROUPS`, such as "Hype", by hand.
   */
  group: string;
  /** The length in seconds. `npm run sounds` makes recordings of this length. */
  dur: number;
}

/** Without a label, the id is used: "crowd_cheer" is "Crowd Cheer". */
type SoundRow = readonly [id: string, seconds: number, label?: string];

/** The recorded sounds, by group. Their files are `sfx/<id>.mp3`. */
const GROUPS: readonly (readonly [group: string, rows: readonly SoundRow[]])[] = [
  [
    'Hype',
    [
      ['airhorn', 1.5, 'Air Horn'],
      ['crowd_cheer', 2.5],
      ['applause', 2.5],
      ['fanfare', 1.5],
      ['drumroll', 2.5, 'Drum Roll'],
      ['tada', 1.2, 'Ta-Da'],
      ['victory', 1.5],
      ['level_up', 1.2],
      ['epic_hit', 1.8],
      ['riser', 2.5],
      ['party_horn', 1.5],
      ['whistle_cheer', 1.8],
      ['stadium_horn', 1.5],
      ['celebration_pop', 1, 'Champagne Pop'],
    ],
  ],
  [
    'Alerts',
    [
      ['ding', 0.8],
      ['chime', 1],
      ['notify', 0.8],
      ['bell', 1],
      ['doorbell', 1.2],
      ['ping', 0.7],
      ['blip', 0.5],
      ['alert_beep', 0.8],
      ['message_pop', 0.6],
      ['cash_register', 1.2],
      ['coin_drop', 0.8],
      ['tip_jar', 1.2],
    ],
  ],
  [
    'Game',
    [
      ['coin', 0.7],
      ['powerup', 1, 'Power Up'],
      ['extra_life', 1.2],
      ['jump', 0.6],
      ['laser', 0.8],
      ['blaster', 0.8],
      ['explosion', 1.5],
      ['hit_impact', 0.7, 'Hit'],
      ['sword_clash', 0.8],
      ['magic_sparkle', 1.2],
      ['teleport', 1.2],
      ['shield', 1.2],
      ['health_pickup', 1],
      ['game_over', 1.5],
      ['checkpoint', 1.2],
      ['boss_roar', 1.8],
    ],
  ],
  [
    'Negative',
    [
      ['buzzer', 1],
      ['wrong', 0.8],
      ['fail_descend', 1.2, 'Fail'],
      ['sad_trombone', 1.5],
      ['error_beep', 0.8, 'Error'],
      ['deflate', 1.2],
      ['glass_break', 2],
      ['record_scratch', 1],
      ['alarm', 1.8],
      ['siren', 2.5],
      ['crash', 2],
      ['static_burst', 1, 'Static'],
    ],
  ],
  [
    'Comedy',
    [
      ['boing', 0.8],
      ['slide_whistle_up', 1.2],
      ['slide_whistle_down', 1.2],
      ['rimshot', 1],
      ['cartoon_pop', 0.5],
      ['squeak_toy', 0.7, 'Squeaky Toy'],
      ['honk', 0.8],
      ['kazoo', 1.2],
      ['fart', 1, 'Whoopee Cushion'],
      ['slap', 0.6],
      ['bonk', 0.7],
      ['splat', 1],
      ['cricket_chirp', 2.5, 'Crickets'],
      ['cartoon_run', 1.2],
      ['anvil_drop', 1.2],
      ['spring_sproing', 1.2, 'Sproing'],
    ],
  ],
  [
    'Impact',
    [
      ['whoosh', 0.8],
      ['swoosh_fast', 0.7, 'Fast Swoosh'],
      ['bass_drop', 1.8],
      ['deep_boom', 1.8],
      ['thud', 0.8],
      ['punch', 0.7],
      ['metal_clang', 1.2],
      ['wood_knock', 0.6],
      ['stomp', 0.8],
      ['sub_hit', 1.2],
      ['impact_reverb', 2.5, 'Reverb Impact'],
      ['glitch', 1],
    ],
  ],
  [
    'Animals',
    [
      ['dog_bark', 0.8],
      ['cat_meow', 1.2],
      ['rooster', 1.5],
      ['cow_moo', 1.5],
      ['duck_quack', 0.8],
      ['monkey', 1.5],
      ['lion_roar', 1.5],
      ['bird_chirp', 1],
      ['horse_neigh', 1.5],
      ['sheep_baa', 1.2],
    ],
  ],
  [
    'Elements',
    [
      ['thunder', 2.5],
      ['rain_burst', 2.5, 'Rain'],
      ['wind_gust', 1.5],
      ['fire_whoosh', 2],
      ['water_splash', 2, 'Splash'],
      ['electric_zap', 1.2],
      ['bubble', 0.6],
      ['freeze_ice', 1.2, 'Freeze'],
    ],
  ],
];

/**
 * Only the first letter of each part changes, and underscores become spaces: "level_up" gives
 * "Level Up". An id without underscores stays one word, so "powerup" would give "Powerup" and has
 * its own label in `GROUPS`.
 */
const createLabel = (id: string): string =>
  id
    .split('_')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');

/**
 * Flattens the groups into one list and keeps their order. The row `['crowd_cheer', 2.5]` under
 * "Hype" becomes an entry with the label "Crowd Cheer" and a `dur` of 2.5. `createLabel` runs only
 * for rows without a label. This happens while the module loads, so `GROUPS` and `createLabel`
 * must be defined above.
 */
export const soundPack: readonly SoundCatalogEntry[] = GROUPS.flatMap(([group, rows]) =>
  rows.map(([id, dur, label = createLabel(id)]) => ({ id, label, group, dur })),
);
