/*
 * Draws nothing: each call returns null, whatever it is given.
 */
import type { DrawCells } from './textCell';

export const drawCells: DrawCells = () => null;
