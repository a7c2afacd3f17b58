/*
 * A button that opens a sheet in which one supplier can be renamed or archived. One state carries
 * the whole flow: null keeps the sheet shut, and any string, even an empty one, opens it and is
 * the text of the field. Saving and removing both go through the same send, which shuts the sheet
 * only once the server call has succeeded, so a failed try leaves the typed name there with its
 * problem below it.
 */
import type { Supplier, SupplierChange } from '@meradin/wire/stock/purchasing';
import { useState } from 'react';
import { changeSupplier } from '../../api/stock/purchaseOrders';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';

/** Their name was typed while the lorry waited: it can be put right, or go. */
export function SupplierChangeChip({ supplier }: { supplier: Supplier }) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const { busy, problem, setError, attempt } = useAttempt();
  // Spaces around the name don't count: "Budi " for "Budi" is no change, and spaces alone are no
  // name, so neither can be saved.
  const name = typed?.trim() ?? '';
  const send = (change: SupplierChange) =>
    void attempt(async () => {
      await changeSupplier(supplier.id, change);
      setTyped(null);
    });
  return (
    <>
      <GhostButton icon={I.Pencil} onPress={() => setTyped(supplier.name)}>
        {t('supplier.change')}
      </GhostButton>
      {typed !== null && (
        <ButtonSheet
          icon={I.Truck}
          title={supplier.name}
          width={460}
          busy={busy}
          onClose={() => setTyped(null)}
          beside={
            <GhostButton tone="danger" disabled={busy} onPress={() => send({ archived: true })}>
              {t('supplier.remove')}
            </GhostButton>
          }
          label={t('common.save')}
          disabled={!name || name === supplier.name}
          onPress={() => send({ name })}
        >
          <TextField
            purpose="shopName"
            value={typed}
            onChangeText={(text) => {
              // What was said about the last try goes as soon as somebody types on.
              setError(null);
              setTyped(text);
            }}
            editable={!busy}
            maxLength={200}
            accessibilityLabel={t('receive.supplierName')}
          />
          {problem && <Note tone="danger">{problem}</Note>}
        </ButtonSheet>
      )}
    </>
  );
}
