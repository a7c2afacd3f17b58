import { useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';
import { type PadEntryOptions, PadEntrySheet } from './PadEntrySheet';
import type { PadMode } from './padKeys';
import { padReadout } from './padReadout';
import { padMoney } from './padValue';

export interface PadAmountTileProps extends PadEntryOptions {
  value: string;
  onChange: (text: string) => void;
  /** Also what the tile is called. */
  title: string;
  subtitle?: string;
  icon?: IconComponent;
  /** Only where the number is saved with it: in a form it fills a field, and says so. */
  primaryLabel?: string;
  /** Offers to empty the value, under this name. */
  clearLabel?: string;
  placeholder?: string;
  /** Shows the placeholder of an amount without "Rp". */
  placeholderPlain?: boolean;
  colors?: { text?: string; muted?: string; background?: string; border?: string };
  style?: StyleProp<ViewStyle>;
  fontSize?: number;
  disabled?: boolean;
  mode?: PadMode;
  /** Each change opens the sheet as a press would. */
  openSignal?: number;
  testID?: string;
}

/** Shows a number like a field does, and asks for it on a pad. */
export function PadAmountTile({
  value,
  onChange,
  colors,
  mode = 'money',
  placeholder = '0',
  disabled = false,
  openSignal,
  ...props
}: PadAmountTileProps) {
  const t = useT();
  const theme = useThemeOnly();
  const [open, setOpen] = useState(false);
  const [seenSignal, setSeenSignal] = useState(openSignal ?? 0);
  if (openSignal !== undefined && openSignal !== seenSignal) {
    setSeenSignal(openSignal);
    if (!disabled) setOpen(true);
  }

  const amount = padMoney(value);
  const empty = mode !== 'money' ? value === '' : props.signed ? amount === 0 : amount <= 0;
  const text = mode === 'money' ? String(amount) : value;
  const hint = mode === 'money' && !props.placeholderPlain ? `Rp ${placeholder}` : placeholder;
  const shown = empty ? hint : padReadout(text, mode, props.unit, props.clockLocale);
  const change = (next: string) => {
    onChange(next);
    setOpen(false);
  };

  return (
    <>
      <Press
        label={props.title}
        hint={shown}
        onPress={() => setOpen(true)}
        disabled={disabled}
        expanded={open}
        testID={props.testID}
        style={[
          styles.tile,
          {
            backgroundColor: colors?.background ?? theme.surface,
            borderColor: colors?.border ?? theme.chipBorder,
          },
          disabled && styles.disabled,
          props.style,
          open && { borderColor: theme.brand },
        ]}
      >
        <Text
          numberOfLines={1}
          style={[
            styles.text,
            { fontSize: props.fontSize ?? 15 },
            empty
              ? { color: colors?.muted ?? theme.textMuted, fontWeight: '500' }
              : { color: colors?.text ?? theme.text },
          ]}
        >
          {shown}
        </Text>
      </Press>
      <PadEntrySheet
        {...props}
        open={open}
        onClose={() => setOpen(false)}
        mode={mode}
        initial={empty ? '' : text}
        replaceOnType
        primaryLabel={props.primaryLabel ?? t('pad.next')}
        onSubmit={change}
        secondary={
          props.clearLabel && !empty
            ? { label: props.clearLabel, danger: true, onPress: () => change('') }
            : undefined
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  tile: {
    minHeight: CONTROL.md,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  disabled: { opacity: 0.5 },
  text: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
