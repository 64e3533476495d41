import { towerWins } from '../../../shared/widgets/towerWins.ts';
import { settings } from '../../kit/kit.ts';
import { winCounter } from '../win_counter/winCounter.ts';

winCounter(settings(towerWins), '#1899d6');
