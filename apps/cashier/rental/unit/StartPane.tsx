import type { RentalConfig } from '@meradin/domain/rental/config';
import { lessHeld } from '@meradin/domain/rental/prepaid/hoursHeld';
import { lotsOfStart } from '@meradin/domain/rental/prepaid/lotsOfStart';
import type { RentalKuotaLot, RentalMode } from '@meradin/domain/rental/types';
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { BillRow } from '../../bills/BillRow';
import { useMayKeepUnits } from '../../booking/useMayKeepUnits';
import { getCatalog } from '../../catalog/useCatalog';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { CountStepper } from '../../kit/controls/CountStepper';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { TextField } from '../../kit/form/TextField';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import type { Uncleaned } from '../board/uncleaned';
import { rentalRateNow } from '../board/useRentalTiles';
import { hoursInUse } from '../prepaid/hoursInUse';
import { lotForPrice } from '../prepaid/kuotaOffers';
import { PrepaidChoice } from '../prepaid/PrepaidChoice';
import { usePrepaidLots } from '../prepaid/usePrepaidLots';
import { bookingAhead } from '../session/bookingAhead';
import type { UnitBooking } from '../session/mergeBoard';
import { rentalNow } from '../session/rentalStore';
import { seatedBills } from '../session/seatedBills';
import { useRentalView } from '../session/useRentalBoard';
import { menuChoices, variantPrices } from '../settings/packages/menuChoices';
import { BookedGuest, bookUnit } from './BookedGuest';
import { BrokenRow } from './BrokenRow';
import { CleaningNote, CleaningRow } from './CleaningRow';
import { closingOfStart, minutesBefore } from './closing';
import { DurationTiles } from './DurationTiles';
import { FineRow } from './FineRow';
import { MissedRow } from './MissedRow';
import { nextBand } from './nextBand';
import { hasAllDishes, isOnSale, PackageRows } from './PackageRows';
import { StartBill } from './StartBill';
import { beginStart, changeStart, readLastDuration, type StartDraft, useStartDraft } from './startDraft';
import { startEstimate, ticketTotal } from './startEstimate';
import { useStart } from './useStart';
import type { UnitController } from './useUnitController';

const NO_HOURS: RentalKuotaLot[] = [];
/** Whoever comes a little early means their booking. */
const ARRIVES_WITHIN = 30 * 60;
const isDue = ({ seated, at }: UnitBooking, nowSec: number) => seated || at - nowSec <= ARRIVES_WITHIN;

interface StartPaneProps {
  outletId: string;
  tableId: string;
  code: string;
  config: RentalConfig;
  uncleaned: Uncleaned | undefined;
  actions: Pick<UnitController, 'order'>;
  onStarted: () => void;
}

/** What a free unit offers. Everything has a default: most starts are one press. */
export function StartPane(props: StartPaneProps) {
  const { outletId, tableId, config } = props;
  const draft = useStartDraft();
  const kelas = config.kelas.find(
    ({ id }) => id === config.units.find(({ table_id }) => table_id === tableId)?.kelas_id,
  );
  const categoryId = kelas?.category_id ?? '';
  const booking = useRentalView(outletId).bookingByTable.get(tableId);
  const isHere = booking && (isDue(booking, rentalNow(outletId)) || booking.id === draft?.arrivedId);
  const due = isHere ? booking : null;
  const [dueId, booked, packageId] = [due?.id ?? null, due?.minutes, due?.package_id];
  useEffect(
    () => beginStart(tableId, booked ?? readLastDuration(categoryId) ?? 0, dueId, packageId),
    [tableId, categoryId, booked, dueId, packageId],
  );
  return draft?.tableId === tableId ? (
    <Start {...props} draft={draft} kelasId={kelas?.id ?? ''} categoryId={categoryId} />
  ) : null;
}

function Start(props: StartPaneProps & { draft: StartDraft; kelasId: string; categoryId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { outletId, tableId, code, config, draft, kelasId } = props;
  const view = useRentalView(outletId);
  const { bills, bill, isOwn } = useBillOfStart(outletId, tableId, draft);
  const { start, isBusy, error } = useStart();
  const mayBook = useMayKeepUnits();

  const nowSec = rentalNow(outletId);
  const clock = (at: number) => fmtWall(at * 1000, outletUtcOffsetMin(outletId), locale);
  const booking = view.bookingByTable.get(tableId);
  const isHere = booking && (isDue(booking, nowSec) || booking.id === draft.arrivedId);
  const expected = isHere && !draft.isOtherGuest ? booking : null;
  const bookedAt = expected ? null : (bookingAhead(outletId, tableId)?.until ?? null);

  const closing = closingOfStart(config, { outletId, categoryId: props.categoryId, nowSec });

  const prices = variantPrices(menuChoices(getCatalog().items, locale), getTillOutlet());
  const isMember = draft.member !== null;
  const { lots } = usePrepaidLots(draft.member?.id);
  const inUse = hoursInUse(view.sessions, lots ?? [], nowSec);
  const prepaid =
    draft.mode === 'open'
      ? lessHeld(lotsOfStart(lots ?? [], kelasId, nowSec).map(lotForPrice), inUse.held).filter(
          ({ minutesRemaining }) => minutesRemaining > 0,
        )
      : NO_HOURS;
  const kuota = draft.paysMoney ? NO_HOURS : prepaid;
  const about = { config, tableId, nowSec, isMember, kuota, prices };
  const ofKind = (kind: string) =>
    config.packages
      .filter((sold) => sold.kind === kind && sold.kelas_id === kelasId)
      .map((sold) => ({
        ...sold,
        onSale: hasAllDishes(sold, prices) && isOnSale(config, tableId, sold, nowSec),
        isIncomplete: !hasAllDishes(sold, prices),
        total:
          kind === 'ticket'
            ? ticketTotal(config, tableId, sold, nowSec)
            : (startEstimate({ ...about, packageId: sold.id, minutes: sold.duration_min })?.total ??
              sold.price),
      }));
  const [packages, tickets] = [ofKind('table'), ofKind('ticket')];
  const modes: RentalMode[] = [
    'open',
    ...(packages.length > 0 ? ['package' as const] : []),
    ...(tickets.length > 0 ? ['open_table' as const] : []),
  ];
  const offered = draft.mode === 'package' ? packages : draft.mode === 'open_table' ? tickets : [];
  const sold = offered.find(({ id }) => id === draft.packageId) ?? offered.find(({ onSale }) => onSale);
  const perHour = rentalRateNow(config, tableId, nowSec, isMember);
  const band = nextBand(config, tableId, nowSec, isMember);
  const memberPerHour = isMember ? null : rentalRateNow(config, tableId, nowSec, true);
  const memberNote =
    perHour !== null && memberPerHour !== null && memberPerHour !== perHour
      ? t('rental.start.memberNoteTpl', { member: fmtNum(memberPerHour), normal: fmtNum(perHour) })
      : undefined;
  const estimate =
    draft.mode === 'open_table' || (draft.mode === 'open' ? draft.minutes === 0 : !sold)
      ? null
      : startEstimate({
          ...about,
          packageId: draft.mode === 'package' ? sold!.id : null,
          minutes:
            draft.mode === 'package' ? sold!.duration_min : minutesBefore(closing, nowSec, draft.minutes),
        });
  const category = config.categories.find(({ id }) => id === props.categoryId);
  const { no_bill_mode, min_spend_amount: minimum, min_spend_basis: basis } = category ?? {};
  const isUnsaid = no_bill_mode === 'ask' && !expected && draft.billId === undefined && bills.length > 0;
  const [isAsking, setAsking] = useState(false);
  const go = (on: typeof bill) =>
    void start({ ...props, sold, bill: on, prices, kuota, bookedAt, booking: expected });
  const mayStart = useCan('rental.session.operate');
  const isReady = mayStart && !view.readOnlyOffline && (draft.mode === 'open' || sold !== undefined);

  return (
    <View style={styles.pane}>
      <KeyboardScrollView style={styles.scroll} contentContainerStyle={styles.form}>
        <CleaningNote outletId={outletId} tableId={tableId} uncleaned={props.uncleaned} clock={clock} />
        {view.readOnlyOffline && <Note tone="gold">{t('rental.start.readOnly')}</Note>}
        {bill && isOwn && !expected && (
          <BillRow bill={bill} isFirst onPress={() => props.actions.order({ order_id: bill.id })} />
        )}
        {modes.length > 1 && (
          <SegmentedTabs
            fullWidth
            segments={modes.map((id) => ({ id, label: t(`rental.mode.${id}`) }))}
            value={draft.mode}
            onChange={(mode) => mode !== draft.mode && changeStart({ mode, packageId: null, dp: null })}
          />
        )}
        {draft.mode === 'open' ? (
          <DurationTiles
            {...about}
            bookedAt={bookedAt}
            closing={closing}
            clock={clock}
            minutes={draft.minutes}
            onChange={(minutes) => changeStart({ minutes })}
          />
        ) : (
          <PackageRows
            sold={offered}
            chosen={sold?.id}
            nowSec={nowSec}
            bookedAt={bookedAt}
            closing={draft.mode === 'open_table' ? null : closing}
            clock={clock}
            onChoose={(packageId) => changeStart({ packageId })}
          />
        )}
        {draft.mode === 'open_table' && (
          <View style={styles.players}>
            <Text style={[styles.label, styles.grow]}>{t('rental.start.players')}</Text>
            <CountStepper
              count={draft.players}
              min={1}
              max={20}
              onChange={(players) => changeStart({ players })}
            />
          </View>
        )}
        {expected ? (
          <BookedGuest outletId={outletId} tableId={tableId} booking={expected} time={clock(expected.at)} />
        ) : (
          <Guest draft={draft} isNamed={bill !== undefined} memberNote={memberNote} />
        )}
        {!expected && draft.mode === 'open' && (
          <PrepaidChoice
            draft={draft}
            config={config}
            outletId={outletId}
            kuota={prepaid}
            usedAt={inUse.tableIds}
          />
        )}
        {/* Guests who had booked get a bill of their own, with what they have paid on it. */}
        {!expected && (
          <StartBill
            code={code}
            draft={draft}
            bill={bill}
            bills={bills}
            full={draft.mode === 'open_table' ? null : (estimate?.total ?? null)}
            asked={isAsking ? { onChoose: go, onClose: () => setAsking(false) } : null}
          />
        )}
        {!expected && mayBook && (
          <Press
            testID="book-later"
            label={t('rental.booking.later')}
            onPress={() => bookUnit(tableId)}
            style={styles.later}
          >
            <I.Calendar size={18} color={theme.textSub} />
            <Text style={[styles.about, { color: theme.textSub }]}>{t('rental.booking.later')}</Text>
            <I.Chevron size={16} color={theme.textMuted} />
          </Press>
        )}
        {!expected && <MissedRow tableId={tableId} clock={clock} />}
        {!expected && (
          <CleaningRow outletId={outletId} tableId={tableId} uncleaned={props.uncleaned} clock={clock} />
        )}
        {!expected && <FineRow outletId={outletId} tableId={tableId} />}
        {!expected && <BrokenRow outletId={outletId} tableId={tableId} />}
      </KeyboardScrollView>
      <View style={[styles.foot, { borderTopColor: theme.rowRule }]}>
        {error !== '' && <Note tone="danger">{error}</Note>}
        {Boolean(minimum) && draft.mode !== 'open_table' && (
          <Note tone="gold">
            {t(basis === 'hour' ? 'rental.start.minimumHourTpl' : 'rental.start.minimumTpl', {
              amount: fmtIDR(minimum!),
            })}
          </Note>
        )}
        <View style={styles.total}>
          <Text numberOfLines={2} style={[styles.about, { color: theme.textSub }]}>
            {estimate
              ? estimate.tax > 0
                ? t('rental.start.withTaxTpl', { rate: fmtNum(estimate.taxBp / 100) })
                : t('rental.start.estimate')
              : perHour !== null && draft.mode === 'open'
                ? [
                    t('rental.card.perHourTpl', { price: fmtNum(perHour) }),
                    band && t('rental.start.bandTpl', { price: fmtNum(band.perHour), time: clock(band.at) }),
                  ]
                    .filter(Boolean)
                    .join(', ')
                : ''}
          </Text>
          {estimate && <Rupiah amount={estimate.total} style={styles.sum} />}
        </View>
        <PrimaryCta
          testID="rental-start"
          label={t('rental.start.goTpl', { code })}
          disabled={!isReady}
          busy={isBusy}
          onPress={() => (isUnsaid && !bill ? setAsking(true) : go(bill))}
        />
      </View>
    </View>
  );
}

/** Guests who have ordered at the unit already go on with the bill that they have. */
function useBillOfStart(outletId: string, tableId: string, { billId }: StartDraft) {
  const open = useActiveTabs(outletId);
  const view = useRentalView(outletId);
  return useMemo(() => {
    const isHere = (bill: { table_id?: string | null }) => bill.table_id === tableId;
    const bills = [...(open ?? [])].sort((a, b) => Number(isHere(b)) - Number(isHere(a)));
    const own = seatedBills(bills, view).get(tableId);
    const bill = billId === undefined ? own : bills.find(({ id }) => id === billId);
    return { bills, bill, isOwn: bill !== undefined && bill === own };
  }, [open, view, tableId, billId]);
}

/** Who plays: a member, a name, or nobody in particular. An open bill knows its guests. */
function Guest(props: {
  draft: StartDraft;
  isNamed: boolean;
  /** What members pay here. */
  memberNote: string | undefined;
}) {
  const { draft, isNamed, memberNote } = props;
  const t = useT();
  const theme = useThemeOnly();
  const [isPicking, setPicking] = useState(false);
  const isButtonOnly = isNamed && !draft.member;
  return (
    <View style={styles.guest}>
      {!isButtonOnly && (
        <View style={styles.grow}>
          {draft.member ? (
            <Press
              label={t('rental.start.dropMemberTpl', { name: draft.member.name })}
              onPress={() => changeStart({ member: null, paysMoney: false })}
              style={[styles.member, { backgroundColor: theme.chip }]}
            >
              <Text numberOfLines={1} style={[styles.label, styles.grow]}>
                {draft.member.name}
              </Text>
              <I.X size={18} color={theme.textSub} />
            </Press>
          ) : (
            <TextField
              value={draft.guestName}
              onChangeText={(guestName) => changeStart({ guestName })}
              placeholder={t('rental.start.guest')}
              accessibilityLabel={t('rental.start.guest')}
              maxLength={80}
              returnKeyType="done"
            />
          )}
        </View>
      )}
      <Press
        label={t('rental.start.member')}
        onPress={() => setPicking(true)}
        style={[styles.find, isButtonOnly && styles.grow, { backgroundColor: theme.chip }]}
      >
        <I.User size={20} color={theme.textSub} />
        {isButtonOnly && <Text style={styles.label}>{t('rental.start.member')}</Text>}
      </Press>
      <CustomerSearchSheet
        open={isPicking}
        footerNote={memberNote}
        onClose={() => setPicking(false)}
        onPick={({ id, name }) => {
          changeStart({ member: { id, name }, guestName: '' });
          setPicking(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0 },
  scroll: { flex: 1, minHeight: 0 },
  form: { gap: 16, paddingBottom: 8 },
  grow: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
  later: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  players: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  guest: { flexDirection: 'row', gap: 8 },
  member: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  find: {
    minWidth: 48,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 14,
  },
  foot: { gap: 10, paddingTop: 12, borderTopWidth: 1 },
  total: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 34 },
  sum: { fontSize: 28, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
