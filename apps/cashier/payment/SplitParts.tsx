/*
 * Shows the parts of a split bill as a row of chips that scrolls sideways, or a hint while there
 * are none. The list belongs to the caller: a press on a chip's cross only reports the part
 * through onRemove, and the chip goes once the caller passes a shorter list. A part paid by
 * qris_dynamic has no cross, so it can't be taken back from here.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { PaymentMethods } from './usePaymentMethods';

/** What the guest has paid of the bill so far, each part by its own method. */
export function SplitParts(props: {
  parts: readonly Tender[];
  labelOf: PaymentMethods['labelOf'];
  /**
   * Gets the very object from parts, not its index. Two parts may look alike, so the caller can
   * tell them apart only by identity.
   */
  onRemove: (part: Tender) => void;
  disabled: boolean;
  /** After them. */
  children?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The hint stands in the same frame as the chips, so the height stays when the first part
  // arrives. The children are left out here: they show only beside at least one part.
  if (props.parts.length === 0) {
    return (
      <View style={styles.frame}>
        <MutedText style={styles.hint}>{t('paysheet.split.hint')}</MutedText>
      </View>
    );
  }
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.frame}
      contentContainerStyle={styles.row}
    >
      {props.parts.map((part, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be alike
        <View key={at} style={[styles.part, { backgroundColor: theme.tonesGreen.bg }]}>
          <Text style={[styles.text, { color: theme.tonesGreen.fg }]}>
            {`${props.labelOf(part.method, part.custom_method_name)} ${fmtNum(part.amount)}`}
          </Text>
          {part.method !== 'qris_dynamic' && (
            <Press
              label={t('paysheet.split.removePartA11yTpl', {
                method: props.labelOf(part.method, part.custom_method_name),
                amount: fmtIDR(part.amount),
              })}
              onPress={() => props.onRemove(part)}
              disabled={props.disabled}
              style={styles.remove}
            >
              <I.X size={18} color={theme.tonesGreen.fg} />
            </Press>
          )}
        </View>
      ))}
      {props.children}
    </ScrollView>
  );
}

/**
 * The frame is 56 high and the chips 44, aligned to its top, which leaves 12 below them; the
 * hint's line height of 44 puts it level with the chips. The cross is a 44 by 44 target whose
 * margin of -14 cancels the chip's right padding, so it reaches the edge.
 */
const styles = StyleSheet.create({
  frame: { height: 56, flexGrow: 0, flexShrink: 0 },
  hint: { fontSize: 14, lineHeight: 44, fontWeight: '500' },
  row: { alignItems: 'flex-start', gap: 8 },
  part: { height: 44, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 14, borderRadius: 14 },
  text: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  remove: { marginRight: -14, width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
