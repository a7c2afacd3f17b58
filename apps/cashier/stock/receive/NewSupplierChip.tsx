import { useState } from 'react';
import { createSupplier } from '../../api/stock/purchaseOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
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
        <ButtonSheet
          icon={I.Truck}
          title={t('receive.newSupplier')}
          width={460}
          busy={busy}
          onClose={() => setForm(null)}
          label={t('common.save')}
          disabled={!name}
          onPress={() => void save()}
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
        </ButtonSheet>
      )}
    </>
  );
}
