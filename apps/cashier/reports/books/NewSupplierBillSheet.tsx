/*
 * Collects the supplier, amount, due date and optional number of an unpaid bill and records it as
 * a payable. The typed values live in one state object, which goes into useOneWrite; the inputs,
 * the save button and the write then read the `bill` it hands back, not `typed`. Saving settles a
 * supplier id first, from the loaded list or by creating a supplier, and then adds the bill under
 * that id. The toast and the parent's onDone are left to `done`, which is handed to send.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { addSupplierBill } from '../../api/stock/payableBills';
import {
  createSupplier,
  getSuppliers,
  loadSuppliers,
  refreshSuppliers,
  subscribeSuppliers,
} from '../../api/stock/purchaseOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { PadField } from '../../kit/settings/PadField';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useToast } from '../../kit/toast/useToast';

/**
 * Days from today until the bill is due; 0 is labelled as today. The form starts at 7, so 7 has to
 * stay in this list or no chip would be selected at first.
 */
const DAYS = [0, 7, 14, 30];

/** Writes down what is owed for goods that came without their bill. */
export function NewSupplierBillSheet(props: {
  today: string;
  outletId: string | undefined;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const toast = useToast();
  // The fallback to an empty list stands outside the snapshot function on purpose: a new array
  // returned from getSuppliers itself would look like a changed store on each render.
  const known = useSyncExternalStore(subscribeSuppliers, getSuppliers) ?? [];
  // Archived suppliers get no chip and are not matched by name either, so typing the name of one
  // goes down the path that creates a supplier.
  const suppliers = known.filter(({ archived_at }) => !archived_at);
  // Runs once on mount, loading first and refreshing after it. `void` drops the promise, because
  // an effect may return only a cleanup function or nothing.
  useEffect(() => void loadSuppliers().then(refreshSuppliers), []);
  // The total is kept as the text of the number pad and becomes a number only when it is checked
  // or sent.
  const [typed, setTyped] = useState({ name: '', total: '', number: '', days: 7, isFromBefore: false });
  // What was sent is sent again as it was.
  const { about: bill, isFixed, isBusy, error, send } = useOneWrite(typed);
  // Does nothing once the write is fixed, so the fields cannot drift from what was sent. The
  // updater form merges into the latest state, so two changes in one batch both survive.
  const change = (next: Partial<typeof typed>) => !isFixed && setTyped((now) => ({ ...now, ...next }));
  // Trimmed once and used for the selected chip, the lookup and the creation alike: " Sumber Mi "
  // finds "Sumber Mi". Letter case still counts, so "sumber mi" does not.
  const name = bill.name.trim();
  const write = async (client_event_id: string) => {
    // The bill refers to its supplier by id, so the supplier has to exist before the bill is
    // added. A created supplier gets an event id of its own; client_event_id belongs to the bill.
    const { id: supplier_id } =
      suppliers.find((each) => each.name === name) ?? (await createSupplier(name, newClientEventId()));
    // A blank number and a switch left off become undefined instead of an empty text and false.
    await addSupplierBill({
      client_event_id,
      outlet_id: props.outletId,
      supplier_id,
      total_minor: Number(bill.total),
      due_date: addDays(props.today, bill.days),
      invoice_number: bill.number.trim() || undefined,
      is_from_before: bill.isFromBefore || undefined,
    });
  };
  const done = () => {
    toast.show(t('supplierBill.addedTpl', { name }), { tone: 'success' });
    props.onDone();
  };
  // Number('') is 0 and text that is no number gives NaN. Writing the check as "not greater than
  // 0" keeps the button disabled for both, as well as for a name of spaces only.
  return (
    <ButtonSheet
      title={t('supplierBill.add')}
      subtitle={t('supplierBill.addHint')}
      busy={isBusy}
      onClose={props.onClose}
      label={t('common.save')}
      disabled={!name || !(Number(bill.total) > 0)}
      onPress={() => void send(write, null, done)}
    >
      <FormPart label={t('reports.books.ap.col.supplier')}>
        <TextField
          purpose="shopName"
          value={bill.name}
          maxLength={200}
          placeholder={t('supplierBill.name')}
          accessibilityLabel={t('reports.books.ap.col.supplier')}
          onChangeText={(text) => change({ name: text })}
        />
        <View style={styles.chips}>
          {suppliers.map((each) => (
            <SelectChip
              key={each.id}
              label={each.name}
              selected={each.name === name}
              onPress={() => change({ name: each.name })}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('supplierBill.total')}>
        <PadField
          title={t('supplierBill.total')}
          value={bill.total}
          onChange={(total) => change({ total })}
        />
      </FormPart>
      <FormPart label={t('reports.books.ap.col.due')}>
        <View style={styles.chips}>
          {DAYS.map((days) => (
            <SelectChip
              key={days}
              label={days === 0 ? t('expense.today') : t('supplierBill.daysTpl', { n: days })}
              selected={days === bill.days}
              onPress={() => change({ days })}
            />
          ))}
        </View>
      </FormPart>
      <ToggleRow
        label={t('supplierBill.fromBefore')}
        value={bill.isFromBefore}
        onChange={(isFromBefore) => change({ isFromBefore })}
        last
      />
      <FormPart label={t('supplierBill.number')}>
        <TextField
          value={bill.number}
          maxLength={60}
          placeholder={t('supplierBill.numberHint')}
          accessibilityLabel={t('supplierBill.number')}
          onChangeText={(number) => change({ number })}
        />
      </FormPart>
      {error && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
