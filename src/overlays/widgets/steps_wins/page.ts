import { stepsWins } from '../../../shared/widgets/stepsWins.ts';
import { settings } from '../../kit/kit.ts';
import { winCounter } from '../win_counter/winCounter.ts';

winCounter(settings(stepsWins), '#b8891c');
