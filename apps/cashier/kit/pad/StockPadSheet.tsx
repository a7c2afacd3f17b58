import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../load/useAttempt';
import { SheetHeader } from '../modal/SheetHeader';
import { Btn } from '../phone/Btn';
import { Sheet } from '../sheet/Sheet';
import { Numpad } from './Numpad';
import { PadFieldRow } from './PadFieldRow';
import { PadPane } from './PadPane';
import type { PadKey } from './padKeys';
import { type PadSheetField, padKeyRowHeight, padLeftKey } from './padLeftKey';
import { type FieldTexts, useFieldTexts } from './useFieldTexts';

export interface StockPadSheetProps {
  open: boolean;
  onClose: () => void;
  title: string;
  subtitle?: string;
  fields: PadSheetField[];
  /** The first texts, by the keys of the fields. */
  initial: FieldTexts;
  /** A new value starts again from `initial`, such as at the next line of a count. */
  resetKey?: string | number;
  /** Follows what is typed, such as a difference or a warning. */
  live?: (texts: FieldTexts) => ReactNode;
  /** Quick values above the keys, usually `PadChips`. */
  chips?: (texts: FieldTexts, setText: (field: string, text: string) => void) => ReactNode;
  primaryLabel: string | ((texts: FieldTexts) => string);
  canSubmit?: (texts: FieldTexts) => boolean;
  /** While its promise runs, the sheet takes no keys. Closing the sheet is the caller's business. */
  onSubmit: (texts: FieldTexts) => void | Promise<void>;
}

/** The phone's pad for one number or for several that belong together. */
export function StockPadSheet({ open, onClose, ...sheet }: StockPadSheetProps) {
  return (
    <Sheet open={open} onClose={onClose} label={sheet.title}>
      <Content {...sheet} onClose={onClose} />
    </Sheet>
  );
}

function Content(props: Omit<StockPadSheetProps, 'open'>) {
  const t = useT();
  const window = useWindowDimensions();
  const { busy, attempt } = useAttempt({ inToast: true });
  const { fields, primaryLabel } = props;
  const entry = useFieldTexts(fields, props.initial, props.resetKey);
  const { texts, active, onKey, setText, activate, restore } = entry;
  const ready = !busy && (props.canSubmit?.(texts) ?? true);

  const submit = () => {
    const saving = props.onSubmit(texts);
    if (saving) void attempt(() => saving);
  };

  return (
    <>
      <SheetHeader title={props.title} subtitle={props.subtitle} onClose={props.onClose} margin={16} />
      <PadPane
        isPage={false}
        keys={
          <View style={styles.keys}>
            {props.chips?.(texts, setText)}
            <Numpad
              tintedDelete
              disabled={busy}
              keyHeight={padKeyRowHeight(window.height)}
              leftKey={active && padLeftKey(active, t('pad.comma'), t('pad.sign'))}
              onDigit={(key) => onKey(key as PadKey)}
              onBackspace={() => onKey('back')}
              restore={restore}
              keyboard={{ onEnter: () => ready && submit() }}
            />
          </View>
        }
        foot={
          <Btn
            full
            label={typeof primaryLabel === 'function' ? primaryLabel(texts) : primaryLabel}
            disabled={!ready && !busy}
            loading={busy}
            onPress={submit}
          />
        }
      >
        {fields.map((field) => (
          <PadFieldRow
            key={field.key}
            field={field}
            text={texts[field.key] ?? ''}
            active={field === active}
            bare={fields.length === 1 && field.label === props.title}
            onPress={() => activate(field.key)}
          />
        ))}
        {props.live?.(texts)}
      </PadPane>
    </>
  );
}

const styles = StyleSheet.create({ keys: { gap: 12 } });
