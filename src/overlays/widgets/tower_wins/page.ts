import { towerWins } from '../../../shared/widgets/towerWins.ts';
import { readSettings } from '../../kit/kit.ts';
import { winCounter } from '../win_counter/winCounter.ts';

winCounter(readSettings(towerWins), '#1899d6');
