/*
 * Runs the shared win counter with this widget's settings and color.
 */
import { towerWins } from '../../../shared/widgets/towerWins.ts';
import { readSettings } from '../../kit/kit.ts';
import { startWinCounter } from '../win_counter/winCounter.ts';

startWinCounter(readSettings(towerWins), '#1899d6');
