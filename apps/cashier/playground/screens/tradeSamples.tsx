/*
 * Shows sheets for rentals, bookings, goods left for cleaning, memberships, courses, discounts and
 * kitchen tickets, with made-up records in place of stored ones. Small builders make those records
 * with times counted from the till's clock, so that a sample is as overdue or as recent today as
 * it will be next month. The components keep such records in state where a new render mustn't
 * shift them. Handlers lead back to the callback that closes the sample, so nothing is charged,
 * cancelled or sent from here.
 */
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { DownPaymentSheet } from '../../booking/DownPaymentSheet';
import { FeeForSheet } from '../../courses/FeeForSheet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { FailedTicketSheet } from '../../kitchen/FailedTicketSheet';
import { MembershipSheet } from '../../membership/status/MembershipSheet';
import { AlarmSheet } from '../../rental/alarm/AlarmSheet';
import { WaitingForOwner } from '../../rental/unit/WaitingForOwner';
import { DiscountPad } from '../../till/discount/DiscountPad';
import type { Goods } from '../../titipan/board/goods';
import { CancelSheet } from '../../titipan/endings/CancelSheet';
import { UnclaimedSheet } from '../../titipan/endings/UnclaimedSheet';
import type { SampleScreen } from './sampleScreen';

interface Sample {
  onClose: () => void;
}

const DAY_MS = 86_400_000;
/**
 * Rental times are whole seconds, while clockNow gives milliseconds; mixing the two would put a
 * time off by a factor of a thousand.
 */
const nowSec = () => Math.floor(clockNow() / 1000);
/**
 * A calendar date in UTC, with negative numbers for the past: day(-10) is ten days ago.
 */
const day = (days: number) => new Date(clockNow() + days * DAY_MS).toISOString().slice(0, 10);

/** Guests who have played for over an hour, at 40,000 an hour. */
function playing(tableId: string, guest_name: string): RentalSession {
  // 4,020 seconds are 67 minutes. With the alarm set 3,600 seconds after the start, it went off
  // 420 seconds ago, which is also when the first alarm in Alarms is due.
  const startedAt = nowSec() - 4_020;
  const price = { name: 'Normal', kind: 'price', days: 127, startMin: 0, endMin: 0, pricePerHour: 40_000 };
  const rules = {
    roundingMinutes: 1,
    minimumMinutes: 0,
    graceMinutes: 0,
    graceMode: '',
    crossingMode: 'split',
    midnightMode: 'start_day',
    timeupGap: 'bill',
    overtimeRate: 'window',
    memberAttach: 'from_now',
    fnbTaxMode: 'item',
  };
  // The record carries its own prices and rules in this snapshot, with the price above as the only
  // window. An offset of 420 minutes is seven hours ahead of UTC, the same that DropOff passes on.
  const snapshot = {
    unitId: tableId,
    kelasId: '',
    utcOffsetMin: 420,
    dayCutoffMin: 240,
    holidays: [],
    rules,
    pajakHiburanBp: 0,
    pricesIncludeTax: false,
    serviceOnTime: false,
    serviceChargeBp: 0,
    windows: [{ ...price, memberPricePerHour: null, isHoliday: false, isHolidayEve: false }],
  };
  const session = {
    id: tableId,
    outlet_id: '',
    table_id: tableId,
    order_id: null,
    order_status: null,
    order_table_id: null,
    status: 'running',
    conflict_of: null,
    stopped_at: null,
    unbilled: false,
    time_line_ids: [],
    alarm_at: startedAt + 3_600,
    member_customer_id: null,
    guest_name,
    players: [],
    record: { startedAt, mode: 'open', status: 'running', terms: {}, snapshot, events: [] },
  };
  // The cast by way of unknown turns off the check of the fields. If RentalSession gains one that
  // the alarm sheet reads, it has to be added above by hand.
  return session as unknown as RentalSession;
}

function Alarms({ onClose }: Sample) {
  const outletId = useTillOutlet()?.id ?? '';
  // Built once on opening, so that the due times stay put while the clock runs on; built at each
  // render, the guests would never get any later.
  const [alarms] = useState(() =>
    ['Bima', 'Sari'].map((name, at) => {
      // Bima is at 0 and was due 420 seconds ago; Sari is at 1 and was due 420 − 360 = 60 seconds
      // ago. One is well over time and the other only just.
      const dueAt = nowSec() - 420 + at * 360;
      // The name is also the id of the alarm, the session and the table, so two guests here can't
      // share one.
      return { id: name, session: playing(name, name), player: null, dueAt, ringAt: dueAt };
    }),
  );
  // Whichever answer is picked, the sample ends; no session is changed.
  const actions = {
    ask: onClose,
    add: onClose,
    playOn: onClose,
    ticket: onClose,
    pay: onClose,
    done: onClose,
  };
  return (
    <AlarmSheet outletId={outletId} alarms={alarms} isMissed={false} actions={actions} onClose={onClose} />
  );
}

function OwnersAnswer({ onClose }: Sample) {
  // The question runs out in 840 seconds, or 14 minutes. Kept in state, since a new render would
  // otherwise push the deadline ahead.
  const [expires_at] = useState(() => nowSec() + 840);
  return (
    <ModalSheet title="Meja 3" width={480} onClose={onClose}>
      <WaitingForOwner
        question={{
          id: '',
          kind: 'void',
          status: 'pending',
          outlet_id: '',
          session_id: '',
          table_id: '',
          target_id: '',
          requested_by: '',
          requested_by_name: 'Rani',
          expires_at,
          reason: '',
        }}
      />
    </ModalSheet>
  );
}

/** Washed and ready for a month; half of it is paid. */
const laundry = (): Goods => {
  const since = new Date(clockNow() - 30 * DAY_MS).toISOString();
  // Nothing here adds up the amounts, so they have to be kept in step by hand: the one line, the
  // bill and the grand total are all 72,800, and 72,800 − 50,000 paid leaves a balance of 22,800.
  // The same goes for the nota number, which repeats its prefix, letter and sequence.
  return {
    order_id: '',
    outlet_id: '',
    device_id: null,
    customer_id: null,
    customer_name: 'Bu Rina',
    nota_prefix: 'LDY',
    nota_letter: 'A',
    nota_seq: 142,
    nota_number: 'LDY-A-0142',
    nota_duplicate: false,
    customer_phone_e164: null,
    notes: '',
    bags: 2,
    bags_collected: 0,
    pay_timing: 'deposit',
    ref_label: null,
    item_desc: null,
    legacy_number: null,
    status: 'ready',
    ready_at: since,
    created_at: since,
    status_changed_at: since,
    updated_at: since,
    ppn_bp: 0,
    pb1_bp: 0,
    ppn_bm_bp: 0,
    service_charge_bp: 0,
    stacked_pb1_bp: 0,
    ppn_on_service_charge: null,
    rounding_step: 100,
    overpaid_kept_minor: 0,
    overpaid_returned_at: null,
    grand_total_minor: 72_800,
    paid_minor: 50_000,
    balance_minor: 22_800,
    bill: {
      subtotal: 72_800,
      tax_total: 0,
      discount_total: 0,
      service_charge_total: 0,
      rounding_adjustment: 0,
      grand_total: 72_800,
    },
    lines: [
      {
        id: 'wash',
        item_id: '',
        name: { 'id-ID': 'Cuci Setrika' },
        quantity: '1',
        measured_grams: 4_200,
        charged_grams: 4_200,
        price_minor: 72_800,
        line_subtotal: 72_800,
      },
    ],
  };
};

/**
 * Both ways to end an order take the same props, so the sheet itself is passed in and each gets
 * the same kind of order.
 */
function DropOff({ Sheet, onClose }: Sample & { Sheet: typeof CancelSheet | typeof UnclaimedSheet }) {
  const t = useT();
  const locale = useLocale();
  // Passes the function without calling it; React calls it once, for the first render, and the
  // order then stays the same.
  const [goods] = useState(laundry);
  // The clock is read at each render, while the order keeps its times. Ready for 30 days, it is
  // well past the 14 days for a reminder.
  const words = { t, locale, time: { now: clockNow(), offsetMin: 420, reminderDays: 14 } };
  return <Sheet goods={goods} words={words} onClose={onClose} onGone={onClose} />;
}

/**
 * Ten days into a term that has twenty left, so today falls inside it. No freeze has been taken
 * yet, and the plan allows one of 7 to 30 days.
 */
const membership = (): MembershipRow => ({
  id: '',
  customer_id: null,
  customer_name: 'Rina Sari',
  customer_phone: null,
  plan_item_id: '',
  plan_name: 'Gym Bulanan',
  member_no: 'M00142',
  kind: 'purchase',
  outlet_id: '',
  order_id: null,
  plan: {
    duration_unit: 'months',
    duration_value: 1,
    freeze_allowed: true,
    freeze_min_days: 7,
    freeze_max_days: 30,
    freeze_needs_pin: true,
  },
  starts_on: day(-10),
  ends_on: day(20),
  freezes: [],
  cancelled: false,
  sold_at: day(-10),
  visits_used: 0,
  cycle_start: day(-10),
  last_checkin_at: null,
  seq: 0,
  class_access: 'all',
  class_item_ids: [],
});

/**
 * The ids for the course and the payer have to match the courseId and payerId that CourseFee
 * passes. The first month is cut from the joining date, as 2031-05 from 2031-05-14, and no month
 * since then is paid or skipped.
 */
const child = (id: string, participant_name: string): CourseEnrolment => ({
  id,
  outlet_id: '',
  course_item_id: 'piano',
  template_id: null,
  participant_customer_id: id,
  participant_name,
  payer_customer_id: 'parent',
  payer_name: 'Bu Dewi',
  payer_phone: '',
  joined_on: day(-60),
  first_month: day(-60).slice(0, 7),
  stop_month: null,
  skipped_months: [],
  payments: [],
});

function CourseFee({ onClose }: Sample) {
  const locale = useLocale();
  const items = new Map();
  const taxes = makeTaxContext(items, undefined);
  // The same empty map of items goes to the taxes and to the sheet, and no pending payment is
  // noted.
  const facts = { items, taxes, today: day(0), reminderDays: 3, pending: new Map(), locale };
  // Two children with one payer, so that there is a choice to make.
  const enrolments = [child('naya', 'Naya'), child('arka', 'Arka')];
  return (
    <FeeForSheet
      courses={{
        enrolments,
        everywhere: enrolments,
        facts,
        groups: [],
        reload: onClose,
      }}
      courseId="piano"
      payerId="parent"
      subtitle="Kelas Piano"
      onPick={onClose}
      onClose={onClose}
    />
  );
}

/** What only some trades meet, and those rarely. */
export const tradeSamples: readonly SampleScreen[] = [
  { title: 'Sewa: waktu habis', render: (close) => <Alarms onClose={close} /> },
  { title: 'Sewa: menunggu jawaban pemilik', render: (close) => <OwnersAnswer onClose={close} /> },
  {
    title: 'Booking: DP',
    render: (close) => (
      <DownPaymentSheet dp={null} full={250_000} least={50_000} onTake={close} onClose={close} />
    ),
  },
  { title: 'Titipan: batalkan', render: (close) => <DropOff Sheet={CancelSheet} onClose={close} /> },
  { title: 'Titipan: tidak diambil', render: (close) => <DropOff Sheet={UnclaimedSheet} onClose={close} /> },
  {
    title: 'Member bulanan: cuti',
    render: (close) => <MembershipSheet row={membership()} today={day(0)} onDone={close} onClose={close} />,
  },
  { title: 'Kursus: bayar untuk siapa', render: (close) => <CourseFee onClose={close} /> },
  {
    title: 'Diskon satu bon',
    // The label repeats the percentage alone, so 10 reads as 10% with no amount beside it.
    render: (close) => (
      <DiscountPad
        title="Diskon"
        of={150_000}
        before={0}
        share={(percent) => `${percent}%`}
        onSave={close}
        onClose={close}
      />
    ),
  },
  {
    title: 'Dapur: tiket gagal dicetak',
    // The ticket's text is turned into bytes, as a payload holds what goes to the printer. It was
    // made 180,000 milliseconds, or three minutes, ago.
    render: (close) => (
      <FailedTicketSheet
        open
        count={1}
        ticket={{
          id: 'sample',
          kind: 'kitchen_ticket',
          label: 'Tiket 0142',
          station: 'Dapur',
          attempts: 3,
          payload: new TextEncoder().encode('Meja 4\n\n2x Nasi Goreng\n'),
          status: 'failed',
          createdAt: clockNow() - 180_000,
          slip: { orderNumber: '0142', station: 'Dapur' },
        }}
        onClose={close}
      />
    ),
  },
];
