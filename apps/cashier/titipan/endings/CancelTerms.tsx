/*
 * Draws the two questions of calling an order off: why it ends and what the shop keeps. Neither
 * part holds state: the chosen reason and the fee come in as props, and a press or a typed amount
 * goes straight to the caller, who has to pass the new value back in.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { fmtIDR } from '../../kit/format/money';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';

/** Why an order ends. */
export function CancelReasons<Reason extends string>(props: {
  /**
   * The reason itself is the key of its chip, so it may stand in this list only once.
   */
  reasons: readonly Reason[];
  labelOf: (reason: Reason) => string;
  chosen: Reason;
  onChoose: (reason: Reason) => void;
  /** For a reason in a person's own words. */
  children?: ReactNode;
}) {
  const t = useT();
  return (
    <FormPart label={t('titipanCancel.why')}>
      <View style={styles.reasons}>
        {props.reasons.map((each) => (
          <SelectChip
            key={each}
            label={props.labelOf(each)}
            selected={each === props.chosen}
            onPress={() => props.onChoose(each)}
          />
        ))}
      </View>
      {props.children}
    </FormPart>
  );
}

/** What the shop keeps for it, up to what was agreed on. */
export function CancelFee(props: {
  about: string;
  fee: number;
  most: number;
  onChange: (typed: string) => void;
}) {
  const t = useT();
  const { about, fee, most, onChange } = props;
  // Where nothing may be kept there is nothing to ask, and the whole part is left out instead of a
  // pad that takes only 0.
  if (most <= 0) return null;
  return (
    <FormPart label={t('titipanCancel.fee')} hint={t('titipanCancel.most', { amount: fmtIDR(most) })}>
      <PadAmountTile
        title={t('titipanCancel.fee')}
        subtitle={about}
        value={String(fee)}
        max={most}
        zeroOk
        keepsZero
        onChange={onChange}
      />
    </FormPart>
  );
}

const styles = StyleSheet.create({
  reasons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
