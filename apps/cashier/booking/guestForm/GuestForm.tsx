/*
 * Edits one draft that lives in the desk: the parts get it as a prop and hand back partial
 * changes, which are laid over it and stored, and the new draft comes in again from above. What
 * kindOf says of a place steers the form: '' is a table that can be shared, any other kind a unit,
 * and this decides the order of the questions, which hours are struck and who asks for the
 * deposit. Saving is left to useSaveGuests. When it reports a table as taken, the footer offers
 * another one, and taking it saves again at once.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { NamePart } from '../../customers/picker/NamePart';
import { NumberOwner } from '../../customers/picker/NumberOwner';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtWall } from '../../kit/format/clock';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { useCan } from '../../session/permissions/useCan';
import { useHoldUpdate } from '../../shell/update/restPoints';
import { cancelTermsOf } from '../cancelTerms';
import { DepositPart } from '../DepositPart';
import { changeDesk, type GuestDraft } from '../desk';
import { useMayKeepUnits } from '../useMayKeepUnits';
import { AreaPart } from './AreaPart';
import { TakenTable } from './TakenTable';
import { useFollowOthers } from './useFollowOthers';
import { useSaveGuests } from './useSaveGuests';
import { WhenPart } from './WhenPart';
import { WherePart } from './WherePart';

/**
 * Only these fields hold back an update of the program; a size, day or table that was tapped
 * doesn't.
 */
const TYPED = ['name', 'phone', 'note'] as const;
/**
 * Its length is also the limit from which a party is counted with the stepper.
 */
const SIZES = [1, 2, 3, 4, 5, 6, 7, 8];

export interface GuestFormProps {
  draft: GuestDraft;
  tables: readonly FloorTable[];
  /** Where not all places are alike: only another of the same kind can stand in for one. */
  kindOf?: ((tableId: string) => string) | undefined;
  /** What is asked beside about a place that is rented by the hour. */
  UnitPart?:
    | ComponentType<{
        /**
         * Handed over apart from the draft, where it may be null: the form draws this part only
         * once a table is chosen.
         */
        draft: GuestDraft;
        tableId: string;
        onChange: (next: Partial<GuestDraft>) => void;
      }>
    | undefined;
}

/** Writes guests down while they are still on the phone. */
export function GuestForm({ draft, tables, kindOf = () => '', UnitPart }: GuestFormProps) {
  const t = useT();
  // The outlet is that of the first table. Without tables it is undefined, and the parts for the
  // place and the time are left out.
  const [outletId] = tables.map(({ outlet_id }) => outlet_id);
  useFollowOthers(draft.id, outletId ?? '');
  // A new draft is compared with empty fields, a changed reservation with what it was when opened.
  // So a reservation that is merely looked at holds nothing back, and neither does a name that is
  // typed and then put back.
  useHoldUpdate(TYPED.some((field) => draft[field] !== (draft.opened?.[field] ?? '')));
  const mayKeepUnits = useMayKeepUnits();
  const mayTakeMoney = useCan('sales.payment.take');
  // Whoever may not keep units doesn't get them offered, except the one that the draft already
  // has: otherwise the guests' own place would vanish from the list when their booking is opened.
  const offered = tables.filter(({ id }) => mayKeepUnits || kindOf(id) === '' || id === draft.tableId);
  const isReservation = draft.kind === 'reservation';
  // A function and not just a flag, as saving may be asked for another table than the draft's.
  // Those who wait never count as renting, whatever the place.
  const isRented = (tableId: string | null) =>
    isReservation && UnitPart !== undefined && tableId !== null && kindOf(tableId) !== '';
  const isUnit = isRented(draft.tableId);
  /** Nobody comes to a studio to eat: which room it is decides how long, and which hours are left. */
  const needsUnit = isReservation && offered.length > 0 && offered.every(({ id }) => kindOf(id) !== '');
  const saving = useSaveGuests(draft, { outletId, isUnit: isRented, needsUnit });
  const { save, isSaving, problem, taken } = saving;
  // Lays the change over the draft of this render. Fields that belong together must come in one
  // call, since a second call in the same render would start from the same old draft and undo the
  // first.
  const change = (next: Partial<GuestDraft>) => {
    saving.forget();
    changeDesk({ draft: { ...draft, ...next } });
  };

  // Built once and placed below either before or after the time: where only units are offered, the
  // room comes first because its free hours depend on it.
  const where = isReservation && outletId && (
    <WherePart
      draft={draft}
      outletId={outletId}
      tables={offered}
      canShare={({ id }) => kindOf(id) === ''}
      isNeeded={needsUnit}
      onChange={change}
    />
  );
  // An id decides first, so guests who are already written down are edited, whatever their kind.
  const title = draft.id ? 'reservasi.edit' : isReservation ? 'reservasi.new' : 'reservasi.newWaiting';
  return (
    <ModalSheet
      title={t(title)}
      width={560}
      onClose={isSaving ? undefined : () => changeDesk({ draft: null })}
      footer={
        <View style={styles.foot}>
          <ProblemText style={styles.problem}>{problem}</ProblemText>
          {taken && outletId && (
            <TakenTable
              taken={taken}
              draft={draft}
              outletId={outletId}
              tables={tables.filter(({ id }) => kindOf(id) === kindOf(taken.tableId))}
              onTake={(tableId) => {
                // The table is passed to save as well, because the draft that this render holds
                // still names the old one.
                change({ tableId });
                void save(tableId);
              }}
              onInsist={
                kindOf(taken.tableId) === ''
                  ? () => {
                      // Keeps the table that is others' and tells save to insist. It is offered
                      // for shared tables only, as the hours of a unit can't go to two parties.
                      change({ tableId: taken.tableId });
                      void save(taken.tableId, true);
                    }
                  : undefined
              }
            />
          )}
          <SaveButton
            draft={draft}
            outletId={outletId}
            hasLostTable={taken !== null && !needsUnit}
            isClosed={saving.isClosed}
            busy={isSaving}
            onPress={() => void save(draft.tableId)}
          />
        </View>
      }
    >
      <View style={styles.names}>
        <View style={styles.field}>
          <NamePart name={draft.name} customerId={draft.customerId} autoFocus={!draft.id} onChange={change} />
        </View>
        <View style={styles.field}>
          <TextField
            placeholder={t('reservasi.form.phone')}
            accessibilityLabel={t('reservasi.form.phone')}
            keyboardType="phone-pad"
            value={draft.phone}
            onChangeText={(phone) => change({ phone })}
          />
        </View>
        {!draft.customerId && (
          <NumberOwner phone={draft.phone} onPick={({ id, name }) => change({ customerId: id, name })} />
        )}
      </View>
      <SizePart size={draft.size} onChange={(size) => change({ size })} />
      {needsUnit && where}
      {isReservation && outletId && (
        <WhenPart draft={draft} outletId={outletId} strikesTaken={isUnit} onChange={change} />
      )}
      {!needsUnit && where}
      {!isReservation && (
        <AreaPart tables={tables} value={draft.area ?? ''} onChange={(area) => change({ area })} />
      )}
      {UnitPart && isUnit && draft.tableId && (
        <UnitPart draft={draft} tableId={draft.tableId} onChange={change} />
      )}
      {isReservation && !isUnit && mayTakeMoney && (
        <DepositPart draft={draft} full={null} terms={cancelTermsOf(outletId ?? '')} onChange={change} />
      )}
      <TextField
        placeholder={t('reservasi.form.note')}
        accessibilityLabel={t('reservasi.form.note')}
        value={draft.note}
        onChangeText={(note) => change({ note })}
      />
    </ModalSheet>
  );
}

/**
 * Up to eight guests are one tap. The last chip, "9+", sets nine, which brings the stepper in its
 * place; counting back down to eight brings the chips' own selection and "9+" back.
 */
function SizePart({ size, onChange }: { size: number; onChange: (size: number) => void }) {
  const t = useT();
  return (
    <FormPart label={t('reservasi.form.size')}>
      <View style={styles.chips}>
        {SIZES.map((each) => (
          <SelectChip
            key={each}
            label={String(each)}
            selected={size === each}
            onPress={() => onChange(each)}
          />
        ))}
        {size > SIZES.length ? (
          <CountStepper count={size} min={1} max={999} onChange={onChange} />
        ) : (
          <SelectChip
            label={`${SIZES.length + 1}+`}
            accessibilityLabel={t('reservasi.form.more', { n: SIZES.length + 1 })}
            selected={false}
            onPress={() => onChange(SIZES.length + 1)}
          />
        )}
      </View>
    </FormPart>
  );
}

function SaveButton(props: {
  draft: GuestDraft;
  outletId?: string;
  /** The one that was chosen is others', and it can be left open for now. */
  hasLostTable: boolean;
  /**
   * Changes the wording only: the button can still be pressed, and its label then says that they
   * are saved anyway.
   */
  isClosed: boolean;
  busy: boolean;
  onPress: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { at } = props.draft;
  const offset = outletUtcOffsetMin(props.outletId ?? '');
  // Without a chosen time this is null, and the label falls back to a plain "save".
  const time = at && fmtWall(at, offset, locale);
  // Names the chosen time, but gives way below to "save without a table" once the table was lost
  // and can be left open.
  const label = time
    ? t(props.isClosed ? 'reservasi.form.saveAnywayAt' : 'reservasi.form.saveAt', { time })
    : t('common.save');
  return (
    <PrimaryCta
      testID="guest-save"
      label={props.hasLostTable ? t('reservasi.form.saveOpen') : label}
      busy={props.busy}
      onPress={props.onPress}
    />
  );
}

const styles = StyleSheet.create({
  names: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 20 },
  field: { flexGrow: 1, flexBasis: 220 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  foot: { flex: 1, gap: 8 },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
