import { useEffect } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { amountDigits } from '../../../kit/form/digitsAfter';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { fmtNum } from '../../../kit/format/money';
import { noteWindowChange } from '../../../kit/strayPress';
import { MutedText } from '../../../kit/text/Text';
import { useCapMode } from '../../../session/permissions/useCan';
import { Choices } from '../Choices';
import { useAdvancePeople } from './useAdvancePeople';
import type { KeptAdvanceForm } from './useKeptAdvance';

interface KeptAdvanceProps {
  form: KeptAdvanceForm;
  disabled: boolean;
  /** Below a phone's edge nobody would think of it, nor of the sum that follows. */
  placeOf: ((part: KeptPart) => Pick<ViewProps, 'onLayout'>) | undefined;
}

type KeptPart = 'whose' | 'sum';

/** What of it has to be in sight. */
export const keptPartInSight = ({ isWages, kept }: KeptAdvanceForm): KeptPart | null =>
  isWages ? (kept ? 'sum' : 'whose') : null;

/** Beside wages: who still owes something on an advance, and how much of it stays here. */
export function KeptAdvancePart(props: KeptAdvanceProps) {
  const maySettle = useCapMode('staff.advance.settle') !== 'deny';
  return props.form.isWages && maySettle ? <Owing {...props} /> : null;
}

function Owing({ form, disabled, placeOf }: KeptAdvanceProps) {
  const t = useT();
  const { kept } = form;
  // It comes into sight once wages are chosen, and a second quick press there would meet whoever lies there then.
  useEffect(noteWindowChange, []);
  const people = useAdvancePeople(true).flatMap(({ owedMinor = 0, ...each }) =>
    owedMinor > 0 ? { ...each, owedMinor } : [],
  );
  if (people.length === 0) return null;
  return (
    <>
      <View {...placeOf?.('whose')}>
        <FormPart label={t('pg.kept.title')}>
          <Choices
            of={people.map(({ id, name: label, owedMinor }) => ({
              id,
              label,
              trailing: (
                <MutedText style={styles.owed}>{t('pg.owedTpl', { amount: fmtNum(owedMinor) })}</MutedText>
              ),
            }))}
            chosen={kept?.id}
            disabled={disabled}
            onPick={(id) => {
              // So does the sum.
              noteWindowChange();
              form.choose(id === kept?.id ? null : people.find((each) => each.id === id)!);
            }}
          />
        </FormPart>
      </View>
      {kept && (
        <View {...placeOf?.('sum')}>
          <FormPart label={t('pg.kept.amountTpl', { name: kept.name })}>
            <TextField
              value={form.typed && fmtNum(Number(form.typed))}
              onChangeText={disabled ? undefined : (text) => form.type(amountDigits(text))}
              keyboardType="number-pad"
              prefix="Rp"
              suffix={
                form.leftMinor > 0 ? t('pg.bill.leftTpl', { amount: fmtNum(form.leftMinor) }) : undefined
              }
              mono
              maxLength={12}
              accessibilityLabel={t('pg.kept.amountTpl', { name: kept.name })}
              onTray
            />
          </FormPart>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  owed: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
