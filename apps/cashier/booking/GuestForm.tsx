import type { FloorTable } from '@meradin/wire/tables/tables';
import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { peekCachedReservations, refreshReservationsCache } from '../api/booking/reservations';
import { translateApiError } from '../api/http/translateApiError';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { mayBeDone } from '../api/write/refusal';
import { NamePart } from '../customers/picker/NamePart';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { CountStepper } from '../kit/controls/CountStepper';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import { fmtWall } from '../kit/format/clock';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useCan } from '../session/permissions/useCan';
import { needShift } from '../shift/needShift';
import { AreaPart } from './AreaPart';
import { cancelTermsOf } from './cancelTerms';
import { DepositPart } from './DepositPart';
import { depositTaken } from './depositTaken';
import { changeDesk, DEFAULT_HOLD_MIN, desk, type GuestDraft, siteRequestBooked } from './desk';
import { isClosedAt } from './openingHours';
import { platformOf } from './platformOf';
import { type Taken, TakenTable, takenIn } from './TakenTable';
import { useMayKeepUnits } from './useMayKeepUnits';
import { WhenPart } from './WhenPart';
import { WherePart } from './WherePart';
import { writeDown, writeDownWaiting } from './writeDown';

const SIZES = [1, 2, 3, 4, 5, 6, 7, 8];

export interface GuestFormProps {
  draft: GuestDraft;
  tables: readonly FloorTable[];
  /** Where not all places are alike: only another of the same kind can stand in for one. */
  kindOf?: ((tableId: string) => string) | undefined;
  /** What is asked beside about a place that is rented by the hour. */
  UnitPart?:
    | ComponentType<{
        draft: GuestDraft;
        tableId: string;
        onChange: (next: Partial<GuestDraft>) => void;
      }>
    | undefined;
}

/** Writes guests down while they are still on the phone. */
export function GuestForm({ draft, tables, kindOf = () => '', UnitPart }: GuestFormProps) {
  const t = useT();
  const toast = useToast();
  const { tonesRose } = useThemeOnly();
  const [problem, setProblem] = useState<string | null>(null);
  const [taken, setTaken] = useState<Taken | null>(null);
  const [isSaving, setSaving] = useState(false);
  /** Outside of the opening hours, and somebody has been told so. */
  const [askedFor, setAskedFor] = useState<number | null>(null);
  const locale = langToLocale(useCurrentLang());
  const change = (next: Partial<GuestDraft>) => {
    setProblem(null);
    setTaken(null);
    changeDesk({ draft: { ...draft, ...next } });
  };
  const [outletId] = tables.map(({ outlet_id }) => outlet_id);
  const mayKeepUnits = useMayKeepUnits();
  const mayTakeMoney = useCan('sales.payment.take');
  const offered = tables.filter(({ id }) => mayKeepUnits || kindOf(id) === '' || id === draft.tableId);
  const isReservation = draft.kind === 'reservation';
  const isUnit = isReservation && UnitPart && draft.tableId !== null && kindOf(draft.tableId) !== '';
  /** Nobody comes to a studio to eat: which room it is decides how long, and which hours are left. */
  const needsUnit = isReservation && offered.length > 0 && offered.every(({ id }) => kindOf(id) !== '');
  const close = () => changeDesk({ draft: null });

  const save = useOneAtATime(async (tableId: string | null, sharesTable?: boolean) => {
    const { clientEventId: client_event_id, at, id } = draft;
    const contact_name = draft.name.trim();
    if (!outletId) return;
    if (!contact_name) return setProblem(t('reservasi.form.missingName'));
    if (needsUnit && !tableId) return setProblem(t('reservasi.form.missingUnit'));
    if (isReservation && !at) return setProblem(t('reservasi.form.missingTime'));
    // Asked once for each hour: 05.00 is easily tapped instead of 17.00.
    const isKnown = at === askedFor || (id && at === reservedFor(outletId, id));
    if (isReservation && at && !isKnown && isClosedAt(outletId, at)) {
      setAskedFor(at);
      return setProblem(
        t('reservasi.form.closedTpl', { time: fmtWall(at, outletUtcOffsetMin(outletId), locale) }),
      );
    }
    const platform = platformOf(draft, Boolean(isUnit));
    if (isUnit && platform && !draft.platformRef?.trim()) return setProblem(t('reservasi.form.missingRef'));
    if (platform && !draft.deposit && !draft.paid) return setProblem(t('reservasi.form.missingPaid'));
    const guests = {
      client_event_id,
      contact_name,
      customer_id: draft.customerId ?? null,
      party_size: draft.size,
      contact_phone: draft.phone.trim(),
      note: draft.note.trim(),
    };
    setSaving(true);
    let isRung = false;
    try {
      if (at && isReservation) {
        const { payment } = draft.deposit ?? {};
        const promise = {
          ...guests,
          reserved_for: new Date(at).toISOString(),
          table_id: tableId,
          ...(!isUnit && {
            more_table_ids: (draft.moreTableIds ?? []).filter((id) => tableId && id !== tableId),
          }),
          ...(sharesTable && { shares_table: true }),
          ...(isUnit &&
            (draft.packageId
              ? { rental_package_id: draft.packageId }
              : { hold_minutes: draft.minutes ?? DEFAULT_HOLD_MIN })),
          ...(!draft.paid && draft.asked !== undefined && { dp_amount: draft.asked }),
          ...((isUnit || draft.platform) && {
            booking_platform: platform ?? null,
            booking_platform_ref: platform ? draft.platformRef?.trim() : null,
          }),
        };
        const { siteRequestId: site_request_id } = draft;
        const body = { ...promise, outlet_id: outletId, payment, site_request_id };
        // Money goes into a drawer that somebody has counted.
        if (payment && !(await needShift())) return;
        const saved = await writeDown(draft, body);
        isRung = saved.alarm_set_session_id !== undefined;
        if (payment) {
          // The money is booked: paper that fails can be printed again from the list of payments.
          depositTaken(client_event_id, payment, saved).catch(() => toast.show(t('tx.toast.printFailed')));
        }
        if (site_request_id) {
          siteRequestBooked({ siteRequestId: site_request_id, reservedFor: saved.reserved_for });
        }
      } else await writeDownWaiting(draft, { ...guests, outlet_id: outletId, area_preference: draft.area });
      // Somebody may have begun with the next guests while the server was asked.
      if (desk.get().draft?.clientEventId === client_event_id) close();
      const said = isReservation ? 'reservasi.savedTpl' : 'reservasi.waitingSavedTpl';
      const text = t(isRung ? 'reservasi.savedAlarmTpl' : said, { name: contact_name });
      toast.show(text, { tone: 'success', wrap: isRung });
    } catch (error) {
      const quicker = takenIn(error, tableId);
      // What is saved next is what the form shows: no table is chosen any more.
      const typed = desk.get().draft;
      if (typed?.clientEventId === client_event_id) {
        changeDesk({
          draft: {
            ...typed,
            ...(quicker && { tableId: null, moreTableIds: [] }),
            ...(mayBeDone(error) && { wasSent: true }),
          },
        });
      }
      setTaken(quicker);
      setProblem(quicker ? null : translateApiError(error, t));
      // Whoever was quicker may have the table: show what is left.
      void refreshReservationsCache(outletId);
    } finally {
      setSaving(false);
    }
  });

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
  const title = draft.id ? 'reservasi.edit' : isReservation ? 'reservasi.new' : 'reservasi.newWaiting';
  return (
    <ModalSheet
      open
      title={t(title)}
      width={560}
      onClose={isSaving ? undefined : close}
      footer={
        <View style={styles.foot}>
          {problem && (
            <Text role="alert" style={[styles.problem, { color: tonesRose.fg }]}>
              {problem}
            </Text>
          )}
          {taken && outletId && (
            <TakenTable
              taken={taken}
              draft={draft}
              outletId={outletId}
              tables={tables.filter(({ id }) => kindOf(id) === kindOf(taken.tableId))}
              onTake={(tableId) => {
                change({ tableId });
                void save(tableId);
              }}
              onInsist={
                kindOf(taken.tableId) === ''
                  ? () => {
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
            hasLostTable={taken !== null}
            isClosed={draft.at !== null && draft.at === askedFor}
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
      </View>
      <FormPart label={t('reservasi.form.size')}>
        <View style={styles.chips}>
          {SIZES.map((size) => (
            <SelectChip
              key={size}
              label={String(size)}
              selected={draft.size === size}
              onPress={() => change({ size })}
            />
          ))}
          {draft.size > SIZES.length ? (
            <CountStepper count={draft.size} min={1} max={999} onChange={(size) => change({ size })} />
          ) : (
            <SelectChip
              label={`${SIZES.length + 1}+`}
              accessibilityLabel={t('reservasi.form.more', { n: SIZES.length + 1 })}
              selected={false}
              onPress={() => change({ size: SIZES.length + 1 })}
            />
          )}
        </View>
      </FormPart>
      {needsUnit && where}
      {isReservation && outletId && (
        <WhenPart draft={draft} outletId={outletId} strikesTaken={Boolean(isUnit)} onChange={change} />
      )}
      {!needsUnit && where}
      {!isReservation && (
        <AreaPart tables={tables} value={draft.area ?? ''} onChange={(area) => change({ area })} />
      )}
      {isUnit && draft.tableId && <UnitPart draft={draft} tableId={draft.tableId} onChange={change} />}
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

const reservedFor = (outletId: string, id: string): number =>
  Date.parse(peekCachedReservations(outletId)?.find((row) => row.id === id)?.reserved_for ?? '');

function SaveButton(props: {
  draft: GuestDraft;
  outletId?: string;
  /** The one that was chosen is others', and the list of tables may be out of sight. */
  hasLostTable: boolean;
  isClosed: boolean;
  busy: boolean;
  onPress: () => void;
}) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { at } = props.draft;
  const offset = outletUtcOffsetMin(props.outletId ?? '');
  const time = at && fmtWall(at, offset, locale);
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
