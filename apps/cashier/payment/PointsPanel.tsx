/*
 * Lets a member's points pay, by a tap on a prepared share or by a typed count. The count isn't
 * kept here: a pick leaves through `onPick`, and the card shows whatever `points` and `value` the
 * offer then holds. Only whether the entry sheet is open is local state.
 */
import { loyaltyValueFor } from '@meradin/domain/customers/points';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { fmtCount } from '../kit/format/count';
import { fmtIDR } from '../kit/format/money';
import { PadEntrySheet } from '../kit/pad/PadEntrySheet';
import { padMoney } from '../kit/pad/padValue';
import { SubText } from '../kit/text/Text';
import { DueCard } from './DueCard';
import type { PointsOffer } from './pointsOffer';

/**
 * The key is `preset.part`, the divisor: 4 is a quarter, 2 a half. Part 1 has a translated text
 * instead, so a further divisor needs an entry here.
 */
const NAMES = { 4: '25%', 2: '50%' };

/** How many of a member's points pay, and what they are worth. */
export function PointsPanel(props: {
  offer: PointsOffer;
  /**
   * What is still open. With 50,000 due and points worth 30,000, a second line names the 20,000
   * that remain; once the value reaches the due, that line goes.
   */
  due: number;
  width: number;
  disabled: boolean;
  onPick: (points: number) => void;
}) {
  const t = useT();
  const [isTyping, setTyping] = useState(false);
  const { offer, due, disabled, onPick } = props;
  const { name, balance, points, value, most, minimum, rate, presets } = offer;
  // When no preset has this count, the last chip is the selected one and shows the number in place
  // of its usual words.
  const isPreset = presets.some((preset) => preset.points === points);
  return (
    <DueCard ask={t('paysheet.points.fromTpl', { name })} due={value} panelWidth={props.width}>
      <SubText style={styles.about}>
        {t('paysheet.points.usedTpl', { n: fmtCount(points), left: fmtCount(balance - points) })}
      </SubText>
      {value < due && (
        <SubText style={styles.about}>{t('paysheet.points.restTpl', { rest: fmtIDR(due - value) })}</SubText>
      )}
      <View style={styles.choices}>
        {presets.map((preset) => (
          <SelectChip
            key={preset.part}
            label={preset.part === 1 ? t('paysheet.points.all') : NAMES[preset.part]}
            selected={preset.points === points}
            disabled={disabled || !preset.ok}
            onPress={() => onPick(preset.points)}
            style={styles.choice}
          />
        ))}
        <SelectChip
          label={isPreset ? t('paysheet.points.other') : fmtCount(points)}
          accessibilityLabel={t('paysheet.points.other')}
          selected={!isPreset}
          disabled={disabled}
          onPress={() => setTyping(true)}
          style={styles.choice}
        />
      </View>
      <PadEntrySheet
        open={isTyping}
        title={t('paysheet.points.other')}
        subtitle={minimum > 1 ? t('paysheet.points.minimumTpl', { n: fmtCount(minimum) }) : undefined}
        mode="count"
        max={most}
        initial={String(points)}
        replaceOnType
        liveLine={(text) => fmtIDR(loyaltyValueFor(padMoney(text), rate))}
        primaryLabel={t('pad.next')}
        onClose={() => setTyping(false)}
        onSubmit={(text) => {
          setTyping(false);
          // A smaller count is raised to the minimum: with a minimum of 10, typing 3 picks 10. The
          // upper end rests on the sheet's `max`.
          onPick(Math.max(minimum, padMoney(text)));
        }}
      />
    </DueCard>
  );
}

const styles = StyleSheet.create({
  about: { marginTop: 8, fontSize: 16, lineHeight: 22, fontWeight: '500' },
  choices: { flexDirection: 'row', gap: 8, marginTop: 20 },
  choice: { flex: 1, paddingHorizontal: 4 },
});
