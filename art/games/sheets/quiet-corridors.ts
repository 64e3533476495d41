/*
 * Sets out a game of sneaking past a listening creature as constant text. Noise from the
 * microphone is the danger, distance from the ears is the margin, and levels are the progress.
 * Actions widen or narrow that margin, move Tilly between floors or change the win board.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The countedThing is levels while the action texts speak of floors; both mean the same steps, so
 * up5 followed by down2 leaves her three higher. The addtime action is paid out in metres, the
 * unit of the 20 metre Head start, despite its key. The save rule has 15 seconds to undo reset,
 * and otherwise the open door covers the next loss of levels. Its undoes text must stay equal to
 * the key in resetActions.
 */
export const sheet: GameFactSheet = {
  hero: 'Tilly, a girl in star pajamas with one sock missing',
  gameplay: 'tiptoes past the doors of a sleeping hotel, a finger on her lips, while the microphone listens',
  place: 'a long plum corridor with amber lamps and a runner carpet',
  goal: 'the lift at the end, before the thing with the huge ears hears her',
  controls: 'the up arrow tiptoes, Shift runs, and the microphone listens: a laugh is a noise',
  countedThing: 'levels',
  settings: {
    Microphone: 'how fine the ears are',
    'Head start': '20 metres',
    Lamps: 'how much light the corridor has',
    'Rescue window': 'time to open a door',
  },
  helpfulActions: {
    addtime: 'a long Shhh! puts a few metres between Tilly and the ears',
    up2: 'two floors up',
    freeze: 'the lights go out and the thing walks into a wall',
    save: 'a door opens and hides Tilly until the danger is past',
    hush: 'a Big Hush wraps the whole corridor in wool',
    winplus: 'one more key on the win board',
    up1: 'one floor up',
    up5: 'five floors up with the luggage lift',
    cheer: 'a whispered cheer buys a step',
  },
  harmfulActions: {
    burn: 'a tiny sound, and one ear turns',
    slap: 'the carpet trips her',
    down2: 'two floors down',
    mega: 'a mega loud sound, and both ears point at Tilly',
    winminus: 'a key falls off the board, loudly',
    down1: 'one floor down',
    down5: 'five floors down the laundry chute',
    heckle: 'somebody giggles behind a door',
  },
  resetActions: {
    reset: 'the night porter brings her back to the lobby',
  },
  neutralActions: {
    wheel: 'the wheel of fortune spins and nobody dares to breathe',
  },
  rescueActions: {
    save: {
      undoes: 'reset',
      seconds: 15,
      otherwise: 'the door stays ajar and hides her from the next loss of levels',
    },
  },
  skyColours: ['#1f1b45', '#4a2560', '#7a3a6a'],
  groundColour: '#b5304f',
  mainColours: ['#6fd0ff', '#ffb648', '#f7e9d0', '#b5304f', '#8f7bd6'],
  landscapeCoverIdea:
    'Tilly tiptoes toward the viewer, huge ears and two round eyes rise from the dark behind her',
  portraitCoverIdea:
    'the corridor as a high narrow tunnel of lamps, a long shadow with ears bends over tiny Tilly',
};
