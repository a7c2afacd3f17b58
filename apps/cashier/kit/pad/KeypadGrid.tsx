import type { ReactNode } from 'react';
import { PadGrid } from './PadGrid';

/** A keypad in the colours of its surroundings. */
export function KeypadGrid(props: {
  /** Receives a digit, "00", or "," in the decimal layout. */
  onDigit: (digit: string) => void;
  onBackspace: () => void;
  tokens: { keyBg: string; keyPressedBg: string; keyBorder: string; digit: string };
  keyHeight?: number;
  keyRadius?: number;
  gap?: number;
  digitSize?: number;
  fontFamily?: string;
  backspaceIcon?: ReactNode;
  backspaceA11yLabel?: string;
  /** Takes the keys of a connected keyboard. */
  hardware?: boolean;
  decimal?: boolean;
}) {
  const { tokens, gap = 8 } = props;
  const onKey = (key: string) => {
    if (key === 'back') props.onBackspace();
    else if (key !== 'clear') props.onDigit(key);
  };
  return (
    <PadGrid
      onKey={onKey}
      keyboard={props.hardware === true}
      restore={undefined}
      left={{ k: props.decimal ? ',' : '00' }}
      backIcon={props.backspaceIcon}
      backLabel={props.backspaceA11yLabel}
      keyHeight={props.keyHeight ?? 56}
      rowGap={gap}
      columnGap={gap}
      look={{
        fill: tokens.keyBg,
        pressedFill: tokens.keyPressedBg,
        border: tokens.keyBorder,
        ink: tokens.digit,
        radius: props.keyRadius ?? 12,
        size: props.digitSize ?? 20,
        fontFamily: props.fontFamily,
        pressedScale: 0.95,
      }}
    />
  );
}
