import { expiryToIso } from '@meradin/domain/stock/expiryToIso';
import type { TenantChange } from '@meradin/wire/outlet/tenant';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  getCachedReceiptConfig,
  HALAL_CERT_BODIES,
  patchTenant,
  peekReceiptSettings,
} from '../../api/payment/receiptConfig';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { maskExpiry } from '../../kit/pad/maskExpiry';
import { Note } from '../../kit/settings/Note';
import { useOutletToday } from '../../stock/outletDay';

type Status = NonNullable<TenantChange['default_halal_status']>;
const CHOICES: readonly Status[] = ['certified', 'self_declared_halal', 'contains_non_halal'];

/** Whether what is sold is halal, and who says so. Only a certificate puts a badge on receipts. */
export function HalalSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  const [saved] = useState(() => peekReceiptSettings() ?? {});
  const [status, setStatus] = useState(CHOICES.find((each) => each === saved['default_halal_status']));
  const [body, setBody] = useState<string>(getCachedReceiptConfig().halalCertBody || HALAL_CERT_BODIES[0]);
  const [number, setNumber] = useState(String(saved['halal_certificate_number'] ?? ''));
  const [expiry, setExpiry] = useState(() =>
    String(saved['halal_certificate_expires_at'] ?? '')
      .split('-')
      .reverse()
      .join('/'),
  );
  const expiresAt = expiryToIso(expiry);
  const today = useOutletToday();
  const expiryFault =
    expiresAt === null
      ? 'halalSheet.expiryWrong'
      : expiresAt && expiresAt < today
        ? 'halalSheet.expired'
        : null;
  const { busy, problem, attempt } = useAttempt();
  const save = () =>
    attempt(async () => {
      await patchTenant({
        default_halal_status: status,
        ...(status === 'certified' && {
          halal_certificate_body: body,
          halal_certificate_number: number.trim(),
          halal_certificate_expires_at: expiresAt ?? '',
          receipt_config: { show_halal_badge: true },
        }),
      });
      onClose();
    });
  return (
    <ButtonSheet
      title={t('setupList.halal')}
      busy={busy}
      onClose={onClose}
      label={t('common.save')}
      disabled={!status || (status === 'certified' && expiresAt === null)}
      onPress={() => void save()}
    >
      <View style={styles.form}>
        {CHOICES.map((each) => (
          <SelectChip
            key={each}
            label={t(`halalSheet.${each}`)}
            selected={each === status}
            onPress={() => setStatus(each)}
          />
        ))}
        {status === 'certified' && (
          <>
            <View style={styles.bodies}>
              {HALAL_CERT_BODIES.map((each) => (
                <SelectChip key={each} label={each} selected={each === body} onPress={() => setBody(each)} />
              ))}
            </View>
            <TextField
              value={number}
              onChangeText={setNumber}
              placeholder={t('halalSheet.number')}
              accessibilityLabel={t('halalSheet.number')}
              maxLength={60}
              purpose="code"
            />
            <TextField
              value={expiry}
              onChangeText={(text) => setExpiry(maskExpiry(text.replace(/\D/g, '')))}
              placeholder={t('halalSheet.expiry')}
              accessibilityLabel={t('halalSheet.expiry')}
              maxLength={10}
              purpose="reference"
            />
            {expiryFault && expiry.length === 10 && <Note tone="gold">{t(expiryFault)}</Note>}
          </>
        )}
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: 10, paddingBottom: 8 },
  bodies: { flexDirection: 'row', gap: 8 },
});
