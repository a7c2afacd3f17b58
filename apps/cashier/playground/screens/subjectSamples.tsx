/*
 * Fills sheets and cards of the till with made-up data, so that they can be looked at without real
 * rentals, recipes, people or classes behind them. Each entry of subjectSamples pairs a title with
 * a render function, which is given a callback that closes the sample. Entries that need hooks go
 * through a component of their own; the others build their sheet in place. Apart from the recipe's
 * form, which can be edited, the handlers here either close the sample or do nothing.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { AmountSheet } from '../../catalog/editor/recipe/AmountSheet';
import type { IngredientForm } from '../../catalog/editor/recipe/useIngredientForm';
import { ClassSheet } from '../../classes/ClassSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { RentalCard } from '../../rental/board/RentalCard';
import type { BoardTile } from '../../rental/board/useRentalTiles';
import { AddPersonSheet } from '../../team/AddPersonSheet';
import type { SampleScreen } from './sampleScreen';

const nothing = () => {};

/**
 * The part of a tile that differs from state to state; RentalCards fills in the rest with the same
 * values for each card.
 */
type Look = Pick<BoardTile, 'state' | 'line3' | 'right'>;
/**
 * Shared by three of the states below. The paused one spreads it first and then sets its own
 * line3, so it keeps the money but swaps the running clock for a paused one.
 */
const PLAYS = {
  line3: { kind: 'clock_up', seconds: 7_260 },
  right: { kind: 'money', minor: 156_200 },
} as const;

/** A unit in each state that a counter gets to see. */
const CARDS: readonly Look[] = [
  { state: 'tersedia', line3: { kind: 'rate', perHour: 40_000 }, right: { kind: 'start' } },
  { state: 'main', ...PLAYS },
  { state: 'hampir_habis', line3: { kind: 'remaining', seconds: 180 }, right: { kind: 'none' } },
  { state: 'waktu_habis', line3: { kind: 'over', seconds: 420 }, right: { kind: 'unknown' } },
  { state: 'ditanyakan', ...PLAYS },
  { state: 'dijeda', ...PLAYS, line3: { kind: 'paused', seconds: 7_260 } },
  {
    state: 'belum_bayar',
    line3: { kind: 'waiting', seconds: 600 },
    right: { kind: 'money', minor: 1_248_050 },
  },
  { state: 'dobel_mulai', line3: { kind: 'clock_up', seconds: 4_000 }, right: { kind: 'count', n: 2 } },
  { state: 'rusak', line3: { kind: 'note', text: 'Kain sobek di pojok kanan' }, right: { kind: 'none' } },
];

/**
 * The state serves as both the key and the tableId of a card, so a state may stand in CARDS only
 * once.
 */
function RentalCards({ onClose }: { onClose: () => void }) {
  const outletId = useTillPairing()?.outletId ?? '';
  // Whole seconds, read once as the sheet opens, so all cards share one moment and a new render
  // doesn't move it.
  const [readAt] = useState(() => Math.floor(clockNow() / 1000));
  return (
    <ModalSheet title="Kartu sewa" width={720} onClose={onClose}>
      <View style={styles.cards}>
        {CARDS.map((look, at) => (
          <View key={look.state} style={styles.card}>
            <RentalCard
              tile={{
                tableId: look.state,
                ringAt: null,
                dueAt: null,
                check: false,
                session: null,
                readAt,
                paidHour: 40_000,
                ...look,
              }}
              code={`Meja ${at + 1}`}
              outletId={outletId}
              utcOffsetMin={utcOffsetOf(getTillOutlet())}
              isChosen={false}
              art="billiard"
              onPick={nothing}
            />
          </View>
        ))}
      </View>
    </ModalSheet>
  );
}

/** How much of an ingredient goes in, with what that costs. */
function RecipeAmount({ onClose }: { onClose: () => void }) {
  // The ingredient has to be there from the start, since the sheet below is given form.ingredient
  // as never null.
  const [form, setForm] = useState<IngredientForm>({
    query: '',
    text: '18',
    unit: 'gram',
    usable: '100',
    rowId: 'kopi',
    ingredient: {
      variantId: 'kopi',
      itemId: 'kopi',
      name: 'Biji kopi',
      stockUnit: 'gram',
      units: ['gram', 'kg'],
      altUnits: [],
      costMicros: 173_000_000,
    },
  });
  return (
    <AmountSheet
      form={form}
      ingredient={form.ingredient!}
      state={{
        form,
        search: onClose,
        make: nothing,
        measure: nothing,
        close: onClose,
        // Lays the changed fields over the newest form, so two changes in a row both survive: {
        // text: '20' } replaces the 18 and leaves the unit at gram.
        change: (part) => setForm((now) => ({ ...now, ...part })),
      }}
      title="Resep"
      about="Es Kopi Susu Aren · Regular"
      dishId=""
      marks={new Map()}
      hasUsable
      onSave={async () => onClose()}
      onRemove={onClose}
    />
  );
}

const team = {
  businessId: '',
  viewer: {
    userId: '',
    businessRole: 'owner',
    canInviteOwner: true,
    canInviteAdmin: true,
    canChangeMemberRoles: true,
    canRemoveMembers: true,
  },
  people: [],
  archived: [],
  ownerCount: 1,
};

/**
 * A function and not a constant, so the times follow the clock: the class starts two hours from
 * now and lasts one. The date is cut from the start in UTC; at 23:00 UTC the start is 01:00 of the
 * next day, and the date moves along with it.
 */
const session = (): KelasSession => {
  const hour = (from: number) => new Date(clockNow() + from * 3_600_000).toISOString();
  return {
    id: '',
    template_id: '',
    outlet_id: '',
    name: 'Yoga Pagi',
    class_item_id: '',
    price_minor: 100_000,
    date: hour(2).slice(0, 10),
    starts_at: hour(2),
    ends_at: hour(3),
    room_label: 'Studio 1',
    instructor_staff_id: null,
    instructor_user_id: null,
    instructor_name: '',
    capacity: 4,
    status: 'scheduled' as const,
    conflicted: false,
    trial_allowed: true,
    version: 1,
    enrolments: [],
  };
};

/** What only some trades have. */
export const subjectSamples: readonly SampleScreen[] = [
  { title: 'Sewa: kartu di setiap keadaan', render: (close) => <RentalCards onClose={close} /> },
  { title: 'Resep: jumlah bahan', render: (close) => <RecipeAmount onClose={close} /> },
  {
    title: 'Tim: orang baru',
    render: (close) => (
      <AddPersonSheet
        view={team}
        outlets={[{ id: '', name: 'Tebet' }]}
        perms={null}
        onAdded={nothing}
        onClose={close}
        onAnother={close}
      />
    ),
  },
  {
    title: 'Kelas: ubah satu kelas',
    render: (close) => <ClassSheet session={session()} onChanged={nothing} onClose={close} />,
  },
];

/**
 * Cards grow to fill their row. In a width of 720 at most three fit, as four would need 4 × 180 +
 * 3 × 12 = 756.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingBottom: 16 },
  card: { flexGrow: 1, flexBasis: 180, minHeight: 130 },
});
