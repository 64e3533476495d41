import { stepsWins } from '../../../shared/widgets/stepsWins.ts';
import { readSettings } from '../../kit/kit.ts';
import { startWinCounter } from '../win_counter/winCounter.ts';

startWinCounter(readSettings(stepsWins), '#b8891c');
