import { handBackWay } from '@meradin/domain/titipan/cancelFee';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { SubText } from '../../kit/text/Text';
import { tillHasNoShift } from '../../shift/noShiftGuard';
import type { Goods } from '../board/goods';

export interface Way {
  method: 'cash' | 'manual_transfer';
  reference: string;
}

/** Notes only come out of a drawer that somebody counts. */
export const firstWay = (method: Way['method'] = 'cash'): Way => ({
  method: tillHasNoShift() ? 'manual_transfer' : method,
  reference: '',
});

/** By transfer where less came in as notes than goes back. */
export const cameAs = (goods: Pick<Goods, 'paid_cash_minor'>, amount: number): Way['method'] =>
  handBackWay(goods, amount) === 'cash' ? 'cash' : 'manual_transfer';

/** What the button that calls an order off says: without it, a transfer is handed over from the drawer. */
export const cancelsAndReturns = ({ method }: Way) =>
  method === 'cash' ? 'titipanCancel.andBack' : 'titipanCancel.andTransfer';

/** A reference belongs to a transfer, and only where there is one. */
export const wayOf = ({ method, reference }: Way) => ({
  method,
  ...(method !== 'cash' && reference.trim() && { reference: reference.trim() }),
});

/** A transfer without its number hasn't been made yet, and only whoever stands there can make it. */
export const isToTransfer = ({ method, reference }: Way) => method !== 'cash' && reference.trim() === '';

/** What somebody still has to do, never in green. As the answer to a press it doesn't wait behind an older undo. */
export const STILL_TO_DO = { tone: 'warn', wrap: true, ms: 12_000 } as const;

/** By which the customer finds it on their account. */
export function TransferReference(props: {
  value: string;
  onChange: ((reference: string) => void) | undefined;
}) {
  const t = useT();
  return (
    <TextField
      value={props.value}
      maxLength={100}
      editable={props.onChange !== undefined}
      onChangeText={props.onChange}
      placeholder={t('titipanBack.reference')}
      accessibilityLabel={t('titipanBack.reference')}
    />
  );
}

/** By which way money goes back to a customer. */
export function HandBackWay({ way, onChange }: { way: Way; onChange?: (way: Way) => void }) {
  const t = useT();
  return (
    <FormPart label={t('titipanBack.how')}>
      <View role="radiogroup" style={styles.ways}>
        {(['cash', 'manual_transfer'] as const).map((method) => (
          <SelectChip
            key={method}
            label={t(`titipanHandover.way.${method}`)}
            selected={way.method === method}
            disabled={!onChange || (method === 'cash' && tillHasNoShift())}
            onPress={() => onChange?.({ ...way, method })}
            style={styles.way}
          />
        ))}
      </View>
      {tillHasNoShift() && <SubText style={styles.why}>{t('titipanBack.noShift')}</SubText>}
      {way.method !== 'cash' && (
        <TransferReference
          value={way.reference}
          onChange={onChange && ((reference) => onChange({ ...way, reference }))}
        />
      )}
    </FormPart>
  );
}

const styles = StyleSheet.create({
  ways: { flexDirection: 'row', gap: 8 },
  way: { flex: 1 },
  why: { fontSize: 13, lineHeight: 18 },
});
