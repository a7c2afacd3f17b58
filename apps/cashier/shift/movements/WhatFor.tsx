import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { useT } from '../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../kit/controls/Segment';
import { FormPart } from '../../kit/form/FormPart';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Choices } from './Choices';
import { DueTiles } from './due/DueTiles';
import { SupplierBills } from './due/SupplierBills';
import { PersonChoice } from './PersonChoice';
import { NoteWithPhoto } from './photos/NoteWithPhoto';
import { categoryLabel, isAboutPerson, PURPOSES, TRANSFER_TARGETS } from './purposes';
import type { CashMovementForm } from './useCashMovement';

/** What the cash is for: a tap where that is enough, and a note for everything else. */
export function WhatFor({ form, type }: { form: CashMovementForm; type: TillMovementType }) {
  const t = useT();
  const theme = useThemeOnly();
  const { purpose, categories, isBusy: disabled } = form;
  const { dues, due, bills } = form;
  const usual = PURPOSES[type];
  const kinds = bills.length > 0 ? [...(usual ?? []), 'supplier_payment' as const] : usual;
  const isExpense = purpose?.kind === 'expense';
  return (
    <>
      <DueTiles dues={dues} chosen={due} onChoose={form.payDue} disabled={disabled} />
      <FormPart label={t(dues.length > 0 ? 'pg.due.other' : 'till.reason')}>
        {kinds && (
          <SegmentTrack role="radiogroup" style={{ backgroundColor: theme.surfaceBorder }}>
            {kinds.map((kind) => (
              <Segment
                key={kind}
                role="radio"
                label={t(`pg.kind.${kind}`)}
                selected={purpose?.kind === kind}
                disabled={disabled}
                onPress={() => form.pickPurpose(kind)}
                // Four need the room that each word takes.
                style={kinds.length > 3 ? { flexGrow: 1 } : { flex: 1 }}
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
        {(!purpose || isExpense) && (
          <Choices
            of={form.choices.map(({ text }) => ({ id: text, label: text }))}
            chosen={form.chosen?.text}
            disabled={disabled}
            onPick={form.choose}
          />
        )}
        <NoteWithPhoto
          note={form.note}
          onWrite={form.write}
          placeholder={t(form.kind.placeholderKey)}
          photo={form.photo}
          onPhoto={type === 'pay_out' ? form.setPhoto : undefined}
          disabled={disabled}
        />
      </FormPart>
      {isExpense && !form.isCategoryKnown && categories.length > 0 && (
        <FormPart label={t('pg.category')}>
          <Choices
            of={categories.map((category) => ({ id: category.id, label: categoryLabel(category, t) }))}
            chosen={purpose.category_id}
            disabled={disabled}
            onPick={(category_id) => form.setPurpose({ kind: 'expense', category_id })}
          />
        </FormPart>
      )}
    </>
  );
}
