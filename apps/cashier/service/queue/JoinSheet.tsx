/*
 * Takes the wishes of a walk-in customer (name, person, services), gives them the next queue
 * number and then shows it large. While the form is open, the expected wait is estimated anew from
 * the queue and the choices so far. `give` sends the entry and hands number and wait to the parent
 * through `onGiven`. The parent passes them back as `given`, and that prop, not local state,
 * switches the sheet from the form to the number.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import { pad2 } from '@meradin/domain/service/queue';
import { estimateWaits } from '@meradin/domain/service/queueTimes';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { joinQueue, type QueueView } from '../../api/service/serviceQueue';
import { useCatalog } from '../../catalog/useCatalog';
import { NamePart } from '../../customers/picker/NamePart';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { AmountText } from '../../kit/pad/AmountText';
import { Text } from '../../kit/text/Text';
import { PersonChips } from '../people/PersonChips';
import { useServiceStaff } from '../people/useServiceStaff';
import { useQueueTexts } from './queueTexts';
import { useQueue, useQueueTimes } from './useQueue';

/** A day that nobody has read from the server yet. */
const emptyDay = (business_date: string): QueueView => ({
  business_date,
  number_start: 1,
  entries: [],
  stale_open: [],
  busy: [],
});

/** The number that somebody has been given, and what they are told with it. */
export interface GivenNumber {
  no: number;
  /**
   * Customer name and expected wait joined by a comma. Either is left out when empty, so it may be
   * just one of them or nothing.
   */
  about: string;
}

/** Gives a number to whoever stands in the door. Nothing has to be filled in. */
export function JoinSheet({
  given,
  onGiven,
  onClose,
}: {
  given: GivenNumber | undefined;
  /** Keeps it for whoever unlocks a till that was locked meanwhile. */
  onGiven: (given: GivenNumber) => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId ?? '';
  const { working, today } = useServiceStaff();
  const { itemsById } = useCatalog();
  const view = useQueue(true);
  // The phone number that `NamePart` reports is dropped before its changes are merged in here.
  const [who, setWho] = useState({ name: '', customerId: null as string | null });
  // Null means whoever is free. The chips appear only when more than one person works, so with a
  // single one this stays null unless it was set before.
  const [staffId, setStaffId] = useState<string | null>(null);
  const [itemIds, setItemIds] = useState<readonly string[]>([]);
  const { busy, attempt } = useAttempt({ failedKey: 'queue.failed', inToast: true });
  // Only sellable items that count as services can be wished for. The filter runs again only when
  // the catalog changes, not on each key typed into the name.
  const services = useMemo(
    () => [...itemsById.values()].filter((item) => item.is_sellable && lineClassOf(item) === 'service'),
    [itemsById],
  );
  const times = useQueueTimes(view);
  // The 0 merely bridges the time until the queue times exist; `texts.wait` isn't called before
  // that.
  const texts = useQueueTexts(times?.nowMs ?? 0);
  // A make-believe entry for the customer who hasn't joined yet. Its id is also the key under
  // which the estimate is read back on the next line, so the two have to stay the same.
  const joining = { id: '', wanted_staff_id: staffId, wanted_item_ids: itemIds };
  const wait = times ? texts.wait(estimateWaits(times, joining).get('')) : '';
  const give = () =>
    attempt(async () => {
      const name = who.name.trim();
      // A name of nothing but spaces is sent as null, so the number can be given without one.
      const about = { customer_name: name || null, customer_id: who.customerId };
      const wishes = { wanted_staff_id: staffId, wanted_item_ids: [...itemIds] };
      // Without a view of the queue the number can still be given: `emptyDay` supplies a day with
      // no entries whose numbers start at 1.
      const day = (view as QueueView | null) ?? emptyDay(today);
      const no = await joinQueue(outletId, day, { ...about, ...wishes });
      // As long as it was before they were one of those who wait.
      onGiven({ no, about: [name, wait].filter(Boolean).join(', ') });
    });
  // Comes after all hooks, so that switching from form to number doesn't change their order.
  if (given) {
    return (
      // A sheet of its own: the second of two quick presses on “Beri nomor” doesn't close it.
      <ButtonSheet
        key="given"
        title={t('queue.told')}
        subtitle={given.about}
        onClose={onClose}
        width={420}
        label={t('common.done')}
        onPress={onClose}
      >
        <View style={styles.number}>
          <AmountText size={88}>{pad2(given.no)}</AmountText>
        </View>
      </ButtonSheet>
    );
  }
  // Adds at the end or takes out, so the ids keep the order in which they were pressed.
  const toggle = (id: string) =>
    setItemIds(itemIds.includes(id) ? itemIds.filter((each) => each !== id) : [...itemIds, id]);
  return (
    <ModalSheet
      title={t('queue.queue')}
      onClose={onClose}
      width={640}
      footer={
        <PrimaryCta label={t('queue.give')} busy={busy} onPress={() => void give()} style={styles.grow} />
      }
    >
      <View style={styles.who}>
        <NamePart
          {...who}
          autoFocus
          onChange={({ phone: _, ...next }) => setWho({ ...who, ...next })}
          onSubmit={() => void give()}
        />
      </View>
      {working.length > 1 && (
        <FormPart label={t('queue.whom')}>
          <View role="radiogroup" style={styles.chips}>
            <PersonChips
              people={working}
              anybody={t('queue.whoever')}
              chosen={staffId}
              onChoose={setStaffId}
            />
          </View>
        </FormPart>
      )}
      <FormPart label={t('queue.wants')}>
        <View style={styles.chips}>
          {services.map((item) => (
            <SelectChip
              key={item.id}
              label={pickName(item, locale)}
              selected={itemIds.includes(item.id)}
              onPress={() => toggle(item.id)}
            />
          ))}
        </View>
      </FormPart>
      {wait !== '' && (
        <Text aria-live="polite" style={styles.wait}>
          {t('queue.turnTpl', { wait })}
        </Text>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  who: { marginBottom: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  wait: { fontSize: 15, lineHeight: 20, fontWeight: '700', marginBottom: 4 },
  number: { alignItems: 'center', paddingVertical: 24 },
  grow: { flex: 1 },
});
