import { percentOf } from '@meradin/domain/bill/outletCharges';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { pctLabel, RATE_NAME_KEYS, type RateField } from './taxChange';

const CHARGED: Record<Outlet['vertical'], readonly RateField[]> = {
  fnb: ['ppn_rate', 'pb1_rate', 'default_service_charge_pct', 'ppn_bm_rate'],
  service: ['ppn_rate', 'default_service_charge_pct', 'ppn_bm_rate'],
  retail: ['ppn_rate', 'ppn_bm_rate'],
};

/** Asks once whether the taxes are right: nobody else will notice before the tax office does. */
export function TaxConfirmCard({ outlet, canEdit }: { outlet: Outlet; canEdit: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const rates = CHARGED[outlet.vertical]
    .filter((field) => percentOf(outlet[field]) > 0)
    .map((field) => `${t(RATE_NAME_KEYS[field])} ${pctLabel(percentOf(outlet[field]))}`);
  const isNone = rates.length === 0;

  async function confirm() {
    setBusy(true);
    setError(null);
    try {
      await patchOutlet(outlet.id, { tax_confirmed: true });
      toast.show(t(isNone ? 'taxConfirm.savedNone' : 'taxConfirm.saved'), { tone: 'success' });
    } catch (failure) {
      setError(translateApiError(failure, t));
      setBusy(false);
    }
  }

  return (
    <SettingsCard icon={I.Percent} title={t('taxConfirm.title')}>
      <View style={{ gap: 12, paddingVertical: 16 }}>
        <Text style={{ fontSize: 15, lineHeight: 22, fontWeight: '600' }}>
          {isNone ? t('taxConfirm.bodyNone') : t('taxConfirm.bodyRates', { rates: rates.join(' · ') })}
        </Text>
        <Text style={{ fontSize: 13, lineHeight: 18, color: theme.textMuted }}>
          {t(canEdit ? 'taxConfirm.hint' : 'taxConfirm.readOnly')}
        </Text>
        {error && <Note tone="danger">{error}</Note>}
        {canEdit && (
          <PrimaryCta
            size="md"
            label={t(isNone ? 'taxConfirm.okNone' : 'taxConfirm.ok')}
            busy={busy}
            onPress={() => void confirm()}
          />
        )}
      </View>
    </SettingsCard>
  );
}
