/*
 * Shows the tip as a single button that opens the pad for changing it. The amount lives in the
 * offer that the caller passes in, and the only state here is whether the pad is open. What the
 * pad gives goes out through the offer's onTip, and the label and tint follow once the caller
 * passes the new amount.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TipPad } from './TipPad';
import type { TipOffer } from './tipOffer';

/** The tip on a phone, where only its amount has room. */
export function TipButton({ tip, disabled }: { tip: TipOffer; disabled: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // The pad is mounted only while this is true, so each opening starts from the current tip and
  // not from text typed earlier.
  const [isOpen, setOpen] = useState(false);
  const name = t('totals.tip');
  return (
    <>
      <Press
        label={tip.amount > 0 ? `${name} ${fmtNum(tip.amount)}` : name}
        onPress={() => setOpen(true)}
        disabled={disabled}
        style={[styles.button, tip.amount > 0 && { backgroundColor: theme.brandTint }]}
      >
        <Text style={[styles.text, { color: tip.amount > 0 ? theme.brandText : theme.textSub }]}>
          {tip.amount > 0 ? `${name} ${fmtNum(tip.amount)}` : name}
        </Text>
      </Press>
      {isOpen && <TipPad tip={tip} onClose={() => setOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  button: { minWidth: 44, height: 44, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 14 },
  text: { fontSize: 14, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
});
