import type { Supplier, SupplierChange } from '@meradin/wire/stock/purchasing';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { changeSupplier } from '../../api/stock/purchaseOrders';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';

/** Their name was typed while the lorry waited: it can be put right, or go. */
export function SupplierChangeChip({ supplier }: { supplier: Supplier }) {
  const t = useT();
  const [typed, setTyped] = useState<string | null>(null);
  const { busy, problem, setError, attempt } = useAttempt();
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
        <ModalSheet
          open
          icon={I.Truck}
          title={supplier.name}
          width={460}
          onClose={busy ? undefined : () => setTyped(null)}
          footer={
            <>
              <GhostButton tone="danger" disabled={busy} onPress={() => send({ archived: true })}>
                {t('supplier.remove')}
              </GhostButton>
              <PrimaryCta
                label={t('common.save')}
                busy={busy}
                disabled={!name || name === supplier.name}
                onPress={() => send({ name })}
                style={styles.save}
              />
            </>
          }
        >
          <TextField
            purpose="shopName"
            value={typed}
            onChangeText={(text) => {
              setError(null);
              setTyped(text);
            }}
            editable={!busy}
            maxLength={200}
            accessibilityLabel={t('receive.supplierName')}
          />
          {problem && <Note tone="danger">{problem}</Note>}
        </ModalSheet>
      )}
    </>
  );
}

const styles = StyleSheet.create({ save: { flex: 1 } });
