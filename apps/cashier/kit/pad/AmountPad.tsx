import { PadGrid } from './PadGrid';
import type { PadKey } from './padKeys';

/** The keys of an amount, for sheets and panels that show the amount themselves. */
export function AmountPad(props: {
  onKey: (key: PadKey) => void;
  restore: () => void;
  keyHeight?: number;
  disabled?: boolean;
  /** Enter on a connected keyboard. */
  onEnter?: () => void;
  bottomLeft?: '000' | 'none';
}) {
  const { onKey } = props;
  return (
    <PadGrid
      onKey={(key) => onKey(key as PadKey)}
      onEnter={props.onEnter}
      restore={props.restore}
      onHoldBack={() => onKey('clear')}
      left={props.bottomLeft === 'none' ? undefined : { k: '000' }}
      disabled={props.disabled}
      keyHeight={props.keyHeight ?? 52}
    />
  );
}
