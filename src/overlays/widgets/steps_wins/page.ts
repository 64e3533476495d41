import { stepsWins } from '../../../shared/widgets/stepsWins.ts';
import { readSettings } from '../../kit/kit.ts';
import { winCounter } from '../win_counter/winCounter.ts';

winCounter(readSettings(stepsWins), '#b8891c');
