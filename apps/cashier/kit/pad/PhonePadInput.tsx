/*
 * Draws a box with one formatted number and, on a press, opens a pad sheet in which that number is
 * edited. While the sheet is open, the typed text lives in the sheet under the single field key
 * `n`; `value` comes in as its first text. `onChange` hears of it on a confirmation alone, so
 * closing the sheet in another way leaves the caller's number as it was. The one state held here
 * is whether the sheet is open.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';
import type { FieldMode } from './applyFieldKey';
import { padBoxText } from './fieldDisplay';
import type { PadOptions } from './padKeys';
import { StockPadSheet } from './StockPadSheet';

export interface PhonePadInputProps {
  /**
   * The pad's bare text, such as "12500" or "-2500", never the grouped form that the box shows;
   * empty means no number.
   */
  value: string;
  /**
   * Called once per confirmation, not per key. An empty text and an unfinished date such as
   * "0103202" get through, so the caller has to expect them.
   */
  onChange: (text: string) => void;
  mode: FieldMode;
  opts?: PadOptions;
  /** Heads the sheet and names the box. */
  title: string;
  subtitle?: string;
  /** Names the number within the sheet, when the title doesn't. */
  label?: string;
  /**
   * Goes to the sheet's field alone; the box shows `suffix` instead.
   */
  unit?: string;
  /** "Rp" or "%" beside the value. */
  prefix?: string;
  suffix?: string;
  placeholder?: string;
  editable?: boolean;
  big?: boolean;
  /** Shown in the sheet, following what is typed. */
  live?: (text: string) => ReactNode;
  testID?: string;
}

/** The phone's field for a number. */
export function PhonePadInput({
  value,
  onChange,
  editable = true,
  big = false,
  ...props
}: PhonePadInputProps) {
  const t = useT();
  const pt = usePhoneTheme();
  const [open, setOpen] = useState(false);
  const { mode, title, unit, opts, live } = props;
  // For an amount, "-2500" becomes "−2.500" without its currency, which is `prefix`'s part. An
  // empty value stays empty, and that is what brings in the placeholder and its paler colour
  // below.
  const shown = padBoxText(value, mode);
  const size = big ? styles.big : styles.regular;
  const beside = [styles.text, size, styles.beside, { color: pt.ink40 }];

  return (
    <>
      <Press
        label={title}
        hint={shown || props.placeholder}
        onPress={() => setOpen(true)}
        disabled={!editable}
        expanded={open}
        testID={props.testID}
        style={[
          styles.box,
          big && styles.bigBox,
          { backgroundColor: pt.surface, borderColor: open ? pt.acA : pt.borderStrong },
          !editable && { backgroundColor: pt.sunken, borderColor: pt.sunken },
        ]}
      >
        {props.prefix && <Text style={beside}>{props.prefix}</Text>}
        <Text
          numberOfLines={1}
          style={[
            styles.text,
            size,
            styles.value,
            { color: shown === '' ? pt.ink30 : editable ? pt.ink : pt.ink60 },
            shown === '' && styles.beside,
          ]}
        >
          {shown || props.placeholder}
        </Text>
        {props.suffix && <Text style={beside}>{props.suffix}</Text>}
      </Press>
      <StockPadSheet
        open={open}
        onClose={() => setOpen(false)}
        title={title}
        subtitle={props.subtitle}
        fields={[{ key: 'n', label: props.label ?? title, mode, unit, opts, placeholder: props.placeholder }]}
        initial={{ n: value }}
        live={live && (({ n = '' }) => live(n))}
        primaryLabel={t('phone.itemEditor.bahan.use')}
        canSubmit={({ n }) => n !== '-'}
        onSubmit={({ n = '' }) => {
          // A lone minus doesn't get this far, as `canSubmit` stops both the button and Enter.
          onChange(n);
          // The sheet doesn't close itself after a submit.
          setOpen(false);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  bigBox: { minHeight: 60 },
  text: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  regular: { fontSize: 15 },
  big: { fontSize: 22, fontWeight: '700' },
  value: { flex: 1 },
  beside: { fontWeight: '500' },
});
