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
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleSwitch } from '../../../kit/settings/ToggleSwitch';

const none: never[] = [];
/** Through these the money of an outlet's own method can arrive; each is confirmed by hand. */
const RAILS = ['qris_static', 'manual_edc', 'manual_transfer'] as const;
type Rail = (typeof RAILS)[number];

/** Ways of paying that the outlet named itself, such as the sticker of one bank. */
export function MerchantMethodsCard({ outletId, canEdit }: { outletId: string; canEdit: boolean }) {
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const read = () => getCachedCustomPaymentMethodsSync(outletId) ?? none;
  const methods = useSyncExternalStore(subscribeCustomPaymentMethods, read, read);
  const [error, setError] = useState<string | null>(null);
  const [name, setName] = useState('');
  const [rail, setRail] = useState<Rail>('qris_static');
  const writes = useRef(Promise.resolve());
  useEffect(() => void refreshCustomPaymentMethodsCache(outletId), [outletId]);

  /** One after the other, in the order in which they were made. */
  const write = (request: () => Promise<void>) => {
    setError(null);
    const done = writes.current.then(() => trackSave(request()));
    writes.current = done.catch((failure) => setError(translateApiError(failure, t, 'error.generic')));
    return done.then(
      () => true,
      () => false,
    );
  };

  async function add() {
    const typed = name.trim();
    if (!typed) return setError(t('error.code.customMethodNameInvalid'));
    const isAdded = await write(() =>
      createCustomPaymentMethod(outletId, { name: typed, rail_method: rail }),
    );
    // Somebody may have begun with the next one.
    if (isAdded) setName((now) => (now.trim() === typed ? '' : now));
  }

  const locked = !canEdit || !isOnline;
  const railName = (method: string) => t(`paymentMethod.${method}`);
  return (
    <SettingsCard
      icon={I.Tag}
      title={t('settings.payments.custom.title')}
      desc={t('settings.payments.custom.desc')}
    >
      {methods.map((method: CustomPaymentMethod) => (
        <SettingsRow key={method.id} label={method.name} desc={railName(method.rail_method)} controlEnd>
          {!locked && (
            <GhostButton
              tone="danger"
              accessibilityLabel={t('settings.payments.custom.deleteTpl', { name: method.name })}
              onPress={() => void write(() => deleteCustomPaymentMethod(outletId, method.id))}
            >
              {t('settings.payments.custom.delete')}
            </GhostButton>
          )}
          <ToggleSwitch
            value={method.enabled}
            disabled={locked}
            accessibilityLabel={method.name}
            onChange={(enabled) =>
              void write(() => updateCustomPaymentMethod(outletId, method.id, { enabled }))
            }
          />
        </SettingsRow>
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
            options={RAILS.map((id) => ({ id, label: railName(id) }))}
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
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ form: { gap: 12, paddingVertical: 16 } });
