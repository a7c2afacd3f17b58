import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { createSupplier } from '../../api/stock/purchaseOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { chooseSupplier } from './receiveSupplier';

const LONGEST = 200;

/** Whoever brings goods for the first time. A name is enough. */
export function NewSupplierChip() {
  const t = useT();
  const [form, setForm] = useState<{ name: string; eventId: string } | null>(null);
  const { busy, problem, setError, attempt } = useAttempt();
  const name = form?.name.trim() ?? '';
  const save = () =>
    attempt(async () => {
      if (!form || !name) return;
      const { id } = await createSupplier(name, form.eventId);
      chooseSupplier(id);
      setForm(null);
    });
  return (
    <>
      <GhostButton icon={I.Plus} onPress={() => setForm({ name: '', eventId: newClientEventId() })}>
        {t('receive.newSupplier')}
      </GhostButton>
      {form && (
        <ModalSheet
          open
          icon={I.Truck}
          title={t('receive.newSupplier')}
          width={460}
          onClose={busy ? undefined : () => setForm(null)}
          footer={
            <PrimaryCta
              label={t('common.save')}
              busy={busy}
              disabled={!name}
              onPress={() => void save()}
              style={styles.save}
            />
          }
        >
          <TextField
            autoFocus
            purpose="shopName"
            value={form.name}
            onChangeText={(text) => {
              setError(null);
              setForm({ name: text, eventId: newClientEventId() });
            }}
            onSubmitEditing={() => void save()}
            editable={!busy}
            maxLength={LONGEST}
            accessibilityLabel={t('receive.supplierName')}
            placeholder={t('receive.supplierName')}
          />
          {problem && <Note tone="danger">{problem}</Note>}
        </ModalSheet>
      )}
    </>
  );
}

const styles = StyleSheet.create({ save: { flex: 1 } });
