import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { fmtNum } from '../../kit/format/money';
import { AmountPad } from '../../kit/pad/AmountPad';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { beginsFigure } from '../../kit/pad/useRetype';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { QuickAmount } from '../open/QuickAmount';

const QUICK = [10_000, 20_000, 50_000, 100_000];

/** The amount, with the notes that it mostly is, and the keys for all others. */
export function AmountEntry(props: {
  label: string;
  /** Takes the place of the label, so that no key moves. */
  warning?: string | null;
  typed: string;
  /** What is due stands there by itself. */
  proposed?: number | undefined;
  /** Somebody has typed that before, and may have forgotten the thousands. */
  wasTyped?: boolean | undefined;
  onType: (digits: string) => void;
  onEnter: () => void;
  keyHeight: number;
  room: number;
  disabled: boolean;
}) {
  const theme = useThemeOnly();
  const { label, warning, typed, onType, disabled } = props;
  /** What the keys have made of it; null after a note was picked. */
  const byKeys = useRef<string | null>('');
  const amount = Number(typed);
  const isTight = useIsPadTight();
  // A digit after an amount that nobody has typed begins a new one.
  const isReadyMade = byKeys.current === null || (typed !== byKeys.current && amount === props.proposed);
  return (
    <View style={styles.entry}>
      <View
        role="group"
        aria-label={`${label} Rp ${fmtNum(amount)}`}
        style={[styles.field, isTight && styles.lowField, { borderColor: theme.brand }]}
      >
        <Text
          numberOfLines={2}
          style={[styles.label, { color: warning ? theme.tonesGold.fg : theme.textSub }]}
        >
          {warning ?? label}
        </Text>
        <FittedAmount
          amount={amount}
          size={34}
          lineHeight={44}
          room={props.room - 150}
          color={typed ? theme.text : theme.chipBorder}
          symbolColor={theme.textMuted}
        />
        <View style={[styles.caret, { backgroundColor: theme.brand }]} />
      </View>
      {!isTight && (
        <View style={styles.quick}>
          {QUICK.map((each) => (
            <QuickAmount
              key={each}
              amount={each}
              chosen={amount}
              disabled={disabled}
              onPick={(picked) => {
                byKeys.current = null;
                onType(String(picked));
              }}
            />
          ))}
        </View>
      )}
      <AmountPad
        keyHeight={props.keyHeight}
        disabled={disabled}
        onEnter={props.onEnter}
        restore={() => {
          byKeys.current = isReadyMade ? null : typed;
          onType(typed);
        }}
        onKey={(key) => {
          const goesOn = props.wasTyped && byKeys.current !== null && !beginsFigure(key);
          byKeys.current = applyMoneyKey(typed, key, isReadyMade && !goesOn);
          onType(byKeys.current);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { gap: 10 },
  field: {
    height: 64,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    borderWidth: 2,
    borderRadius: 18,
  },
  lowField: { height: 44, borderRadius: 14 },
  label: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  caret: { width: 2, height: 30, marginLeft: 4, borderRadius: 1 },
  quick: { flexDirection: 'row', gap: 8 },
});
