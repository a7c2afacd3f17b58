import { useT } from '../../i18n/I18nProvider';
import { COMPACT_BELOW, PadGrid, type SideKey } from './PadGrid';

export interface NumpadKey extends Omit<SideKey, 'bare'> {
  /** "clear" is drawn as a word and calls `onClear`. */
  k: ',' | 'sign' | '000' | 'clear';
}

export interface NumpadProps {
  /** Receives a digit, or the key at the lower left. */
  onDigit: (key: string) => void;
  onBackspace: () => void;
  /** Also called when the delete key is held. */
  onClear?: () => void;
  /** Not for hidden PINs, which take no quick digits. */
  restore?: () => void;
  leftKey?: NumpadKey;
  disabled?: boolean;
  /** Fills the delete key like the others. */
  tintedDelete?: boolean;
  keyHeight?: number;
  /** What Enter on a connected keyboard does; its digits always work. */
  keyboard?: { onEnter?: () => void };
}

/** The pad for PINs and for the phone's sheets. */
export function Numpad({ leftKey, keyHeight = 64, disabled = false, ...props }: NumpadProps) {
  const t = useT();

  const press = (key: string) => {
    if (key === 'back') props.onBackspace();
    else if (key === 'clear') props.onClear?.();
    else props.onDigit(key);
  };

  const compact = keyHeight < COMPACT_BELOW;
  return (
    <PadGrid
      onKey={press}
      onEnter={props.keyboard?.onEnter}
      restore={props.restore}
      left={leftKey?.k === 'clear' ? { face: t('pin.clear'), ...leftKey, bare: true } : leftKey}
      onHoldBack={props.onClear}
      bareBack={!props.tintedDelete}
      disabled={disabled}
      keyHeight={keyHeight}
      rowGap={compact ? 2 : 5}
      columnGap={compact ? 10 : 5}
    />
  );
}
