import { TRANSFER_TARGETS } from '@meradin/domain/shift/payOuts';
import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { type LayoutChangeEvent, StyleSheet, View, type ViewProps } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../kit/controls/Segment';
import { FormPart } from '../../kit/form/FormPart';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CategoryPart } from './CategoryPart';
import { Choices } from './Choices';
import { DueTiles } from './due/DueTiles';
import { SupplierBills } from './due/SupplierBills';
import { MOVEMENT_KINDS } from './movementKinds';
import { KeptAdvancePart } from './people/KeptAdvancePart';
import { PersonChoice } from './people/PersonChoice';
import { NoteWithPhoto } from './photos/NoteWithPhoto';
import { isAboutPerson, PURPOSES } from './purposes';
import type { CashMovementForm } from './useCashMovement';

/** What the cash is for: a tap where that is enough, and a note for everything else. */
export function WhatFor(props: {
  form: CashMovementForm;
  type: TillMovementType;
  /** Where the question begins, below what is due; once the kind is known, the one that follows. */
  onPlace?: (event: LayoutChangeEvent) => void;
  /** Of what follows from the kind, so that it comes into sight. */
  placeOf?: (part: string) => Pick<ViewProps, 'onLayout'>;
}) {
  const { form, type } = props;
  const t = useT();
  const theme = useThemeOnly();
  const { purpose, asksCategory, bills, dueTiles, isBusy: disabled } = form;
  const usual = PURPOSES[type];
  const kinds = bills.length > 0 ? [...(usual ?? []), 'supplier_payment' as const] : usual;
  const words = (
    <>
      {(!purpose || purpose.kind === 'expense') && (
        <Choices
          of={form.reasons.map(({ text }) => ({ id: text, label: text }))}
          chosen={form.chosen?.text}
          disabled={disabled}
          onPick={form.choose}
        />
      )}
      <NoteWithPhoto
        {...form.noteWithPhoto}
        placeholder={t(MOVEMENT_KINDS[type].placeholderKey)}
        disabled={disabled}
      />
    </>
  );
  const kept = <KeptAdvancePart form={form.keptAdvance} disabled={disabled} placeOf={props.placeOf} />;
  return (
    <>
      <DueTiles {...dueTiles} onChoose={form.payDue} disabled={disabled} />
      {/* Made anew when what is due has come: a browser tells of another size only, not of another place. */}
      {!asksCategory && <View key={dueTiles.dues.length} onLayout={props.onPlace} />}
      <FormPart label={t(dueTiles.dues.length > 0 ? 'pg.due.other' : 'till.reason')}>
        {kinds && (
          <SegmentTrack role="radiogroup" style={[styles.kinds, { backgroundColor: theme.surfaceBorder }]}>
            {kinds.map((kind) => (
              <Segment
                key={kind}
                role="radio"
                label={t(`pg.kind.${kind}`)}
                selected={purpose?.kind === kind}
                disabled={disabled}
                onPress={() => form.pickPurpose(kind)}
                style={styles.kind}
              />
            ))}
          </SegmentTrack>
        )}
        {purpose?.kind === 'transfer' && (
          <Choices
            of={TRANSFER_TARGETS.map((id) => ({ id, label: t(`pg.to.${id}`) }))}
            chosen={TRANSFER_TARGETS.find((target) => target === purpose.to)}
            disabled={disabled}
            onPick={(to) => form.setPurpose({ kind: 'transfer', to })}
          />
        )}
        {purpose?.kind === 'supplier_payment' && (
          <SupplierBills
            bills={bills}
            chosen={purpose.supplier_invoice_id}
            onChoose={form.payBill}
            disabled={disabled}
          />
        )}
        {purpose && isAboutPerson(purpose) && (
          <PersonChoice key={purpose.kind} purpose={purpose} onChange={form.setPurpose} disabled={disabled} />
        )}
        {!asksCategory && words}
      </FormPart>
      {asksCategory && (
        <>
          <View onLayout={props.onPlace} />
          <CategoryPart
            outletId={form.outletId}
            chosen={purpose?.category_id}
            disabled={disabled}
            onPick={(category_id) => form.setPurpose({ kind: 'expense', category_id })}
            placeOf={props.placeOf}
          />
          {kept}
          <FormPart label={t('till.note')}>{words}</FormPart>
        </>
      )}
      {!asksCategory && kept}
      {/* Last, since there may be many, and a receipt's photo is wanted daily. */}
      {(!purpose || purpose.kind === 'expense') && bills.length > 0 && (
        <FormPart label={t('supplierBill.orBill')}>
          <SupplierBills bills={bills} chosen={undefined} onChoose={form.payBill} disabled={disabled} />
        </FormPart>
      )}
    </>
  );
}

// Each takes the room of its word, and a second row where one isn't enough.
const styles = StyleSheet.create({
  kinds: { flexWrap: 'wrap' },
  kind: { flexGrow: 1, paddingHorizontal: 4 },
});
