import type { CSSProperties } from 'react';
import { PASTE_SPOT } from '../keyboard/isTextField';

/** Lies over the figure of a pad: there a finger that stays brings up the browser's own "Paste". The pad hears of it. */
export const PasteSpot = () => (
  <input
    {...{ [PASTE_SPOT]: '' }}
    aria-hidden
    tabIndex={-1}
    // No keyboard comes up: the pad has the keys.
    inputMode="none"
    autoComplete="off"
    value=""
    onChange={ignore}
    style={spot}
  />
);

const ignore = () => {};

const spot: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  padding: 0,
  border: 0,
  outline: 'none',
  background: 'transparent',
  caretColor: 'transparent',
  // Smaller ones make a phone's browser zoom in.
  fontSize: 16,
};
