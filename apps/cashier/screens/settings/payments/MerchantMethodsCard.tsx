/*
 * Lists the payment methods an outlet has named itself, and lets those who may edit add, change
 * and delete them. The list comes from a cache that the card subscribes to and refreshes when it
 * mounts or the outlet changes. Adding and changing go through one queue, which keeps their order
 * and puts a failure into the error shown above the add button. Deleting is asked first in a sheet
 * of its own.
 */
import { OWN_RAILS } from '@meradin/domain/money/waysToPay';
import type { CustomPaymentMethod } from '@meradin/wire/payment/paymentMethods';
import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import {
  createCustomPaymentMethod,
  deleteCustomPaymentMethod,
  getCachedCustomPaymentMethodsSync,
  refreshCustomPaymentMethodsCache,
  subscribeCustomPaymentMethods,
  updateCustomPaymentMethod,
} from '../../../api/payment/customPaymentMethods';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { trackSave } from '../../../kit/settings/saveStatus';
import { AskSheet } from '../../../shell/AskSheet';
import { OwnMethodRow } from './OwnMethodRow';

/**
 * One shared array, because useSyncExternalStore compares snapshots by reference. A new [] at each
 * read would look like a change each time and render without end.
 */
const none: never[] = [];
export function useOwnMethods(outletId: string): readonly CustomPaymentMethod[] {
  const read = () => getCachedCustomPaymentMethodsSync(outletId) ?? none;
  return useSyncExternalStore(subscribeCustomPaymentMethods, read);
}

/** Ways of paying that the outlet named itself, such as the sticker of one bank. */
export function MerchantMethodsCard({ outletId, canEdit }: { outletId: string; canEdit: boolean }) {
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const methods = useOwnMethods(outletId);
  const [error, setError] = useState<string | null>(null);
  const [name, setName] = useState('');
  // The method whose deletion is being asked about; null keeps the sheet away.
  const [deleting, setDeleting] = useState<CustomPaymentMethod | null>(null);
  const [rail, setRail] = useState('qris_static');
  // The tail of the queue. It lives in a ref since moving it need not render anything.
  const writes = useRef(Promise.resolve());
  useEffect(() => void refreshCustomPaymentMethodsCache(outletId), [outletId]);

  /** One after the other, in the order in which they were made. */
  const write = (request: () => Promise<void>) => {
    setError(null);
    // The request is a function so that it starts only when its turn comes. Two quick changes to
    // one method thus reach the server in the order they were made, and the later one wins.
    const done = writes.current.then(() => trackSave(request()));
    // The tail is the promise with the failure already handled. Were it the bare one, a single
    // failed request would keep each later one from starting.
    writes.current = done.catch((failure) => setError(translateApiError(failure, t, 'error.generic')));
    return done.then(
      () => true,
      () => false,
    );
  };

  async function add() {
    const typed = name.trim();
    // A name of spaces alone ends here with a message and sends nothing.
    if (!typed) return setError(t('error.code.customMethodNameInvalid'));
    const isAdded = await write(() =>
      createCustomPaymentMethod(outletId, { name: typed, rail_method: rail }),
    );
    // Somebody may have begun with the next one.
    if (isAdded) setName((now) => (now.trim() === typed ? '' : now));
  }

  // Offline the list can still be read from the cache, but nothing in it can be changed.
  const locked = !canEdit || !isOnline;
  const railName = (method: string) => t(`paymentMethod.${method}`);
  return (
    <SettingsCard
      icon={I.Tag}
      title={t('settings.payments.custom.title')}
      desc={t('settings.payments.custom.desc')}
    >
      {methods.map((method) => (
        <OwnMethodRow
          key={method.id}
          method={method}
          locked={locked}
          onChange={(change) => void write(() => updateCustomPaymentMethod(outletId, method.id, change))}
          onDelete={() => setDeleting(method)}
        />
      ))}
      {canEdit && (
        <View style={styles.form}>
          <TextField
            value={name}
            onChangeText={isOnline ? setName : undefined}
            placeholder={t('settings.payments.custom.nameHint')}
            accessibilityLabel={t('settings.payments.custom.name')}
            maxLength={60}
            onSubmitEditing={() => void add()}
          />
          <Segmented
            full
            options={OWN_RAILS.map((id) => ({ id, label: railName(id) }))}
            value={rail}
            onChange={setRail}
            disabled={locked}
          />
          {error && <Note tone="danger">{error}</Note>}
          <GhostButton icon={I.Plus} disabled={locked} onPress={() => void add()}>
            {t('settings.payments.custom.add')}
          </GhostButton>
        </View>
      )}
      {deleting && (
        <AskSheet
          title={t('settings.payments.custom.deleteTpl', { name: deleting.name })}
          icon={I.Trash}
          lines={[t('settings.payments.custom.deleteBody')]}
          yes={t('settings.payments.custom.delete')}
          onClose={() => setDeleting(null)}
          onConfirm={async () => {
            // If this fails the next line isn't reached, so the sheet stays open for another try.
            await trackSave(deleteCustomPaymentMethod(outletId, deleting.id));
            setDeleting(null);
          }}
        />
      )}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ form: { gap: 12, paddingVertical: 16 } });
