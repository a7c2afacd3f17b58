import { useT } from '../i18n/I18nProvider';
import { applyFieldKey, type FieldMode } from '../kit/pad/applyFieldKey';
import { PadGrid, type PadGridProps } from '../kit/pad/PadGrid';
import type { PadKey } from '../kit/pad/padKeys';
import type { Retype } from '../kit/pad/useRetype';
import { useIsPhone } from '../kit/phone/useIsPhone';

const MAX = 9_999_999;

/** The keys for one figure. A code that is scanned while it stands there leaves it as it was. */
export function FigureKeys(
  props: Pick<PadGridProps, 'onEnter' | 'onScan' | 'disabled'> & {
    mode: FieldMode;
    text: string;
    /** Missing where nothing stood there before. */
    typing?: Partial<Pick<Retype<string>, 'begins' | 'restore'>>;
    onType: (text: string) => void;
    /** Where more than the text has changed with it. */
    restore?: () => void;
    /** On a tablet. */
    keyHeight?: number;
  },
) {
  const t = useT();
  const isPhone = useIsPhone();
  const { mode, text, typing, onType, restore = () => onType(text), keyHeight = 78, ...pad } = props;
  const onKey = (key: string) => {
    const before = typing?.begins?.(key as PadKey) ? '' : text;
    const options = mode === 'money' ? {} : { max: MAX };
    onType(key === 'clear' ? '' : applyFieldKey(before, key as PadKey, mode, options));
  };
  return (
    <PadGrid
      {...pad}
      onKey={onKey}
      onHoldBack={() => onKey('clear')}
      restore={() => {
        restore();
        typing?.restore?.();
      }}
      left={
        mode === 'money' ? { k: '000' } : mode === 'decimal' ? { k: ',', label: t('pad.comma') } : undefined
      }
      keyHeight={isPhone ? 56 : keyHeight}
    />
  );
}
