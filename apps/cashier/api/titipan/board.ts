/*
 * Makes one goods board without naming a kind, which counts as "dropoff", and exports its
 * functions singly, so that their callers share one cache.
 */
import { createGoodsBoard } from './goodsBoard';

/** What customers have left here. */
const board = createGoodsBoard(undefined, 'titipan-board');

export const peekTitipanBoard = board.peek;
export const subscribeTitipanBoard = board.subscribe;
export const openTitipan = board.open;
export const loadTitipanBoard = board.load;
export const refreshTitipanBoard = board.refresh;
export const noteTitipanRow = board.note;
export const followTitipanBoard = board.follow;
export const keepTitipanBoard = board.keep;
