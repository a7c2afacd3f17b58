import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { pickMethodLabel } from '../../../payment/methodLabel';
import { useCan } from '../../../session/permissions/useCan';
import { MerchantMethodsCard } from './MerchantMethodsCard';
import { MethodEditor } from './MethodEditor';
import { MethodRow } from './MethodRow';
import { methodRows, withRow, withRowMoved } from './methodRows';
import { useMethodConfigs } from './useMethodConfigs';

export function PaymentsPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <OutletPayments outlet={outlet} /> : null;
}

/** How guests can pay here. Every change saves itself. */
function OutletPayments({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const canEdit = useCan('settings.payment_methods.edit');
  const { catalog, configs, error, save } = useMethodConfigs(outlet.id);
  const [openMethod, setOpenMethod] = useState<string | null>(null);
  const rows = methodRows(catalog, configs);
  return (
    <View style={styles.cards}>
      <SettingsCard
        icon={I.Wallet}
        title={t('settings.payments.title')}
        desc={t('settings.payments.savesItself')}
      >
        {error && <Note tone="danger">{error}</Note>}
        {rows.map((row, at) => {
          const { method } = row;
          const open = openMethod === method;
          return (
            <View key={method}>
              <MethodRow
                row={row}
                name={pickMethodLabel(method, { configs, catalog }, locale, t)}
                open={open}
                canEdit={canEdit}
                last={at === rows.length - 1}
                onToggle={(enabled) => save(withRow(configs, rows, method, { enabled }))}
                onOpen={() => setOpenMethod(open ? null : method)}
              />
              {open && (
                <MethodEditor
                  row={row}
                  usualName={pickMethodLabel(method, { configs: [], catalog }, locale, t)}
                  first={at === 0}
                  last={at === rows.length - 1}
                  onMove={(by) => save(withRowMoved(configs, rows, at, by))}
                  onLabels={(label_localized) => save(withRow(configs, rows, method, { label_localized }))}
                />
              )}
            </View>
          );
        })}
      </SettingsCard>
      <MerchantMethodsCard outletId={outlet.id} canEdit={canEdit} />
      <SettingsCard>
        <ToggleRow
          label={t('settings.payments.cashless')}
          desc={t('settings.payments.cashlessDesc')}
          value={outlet.cash_drawer_mode === 'none'}
          disabled={!canEdit}
          last
          onChange={(on) => {
            // The save status tells whether it worked; the switch shows the outlet as it is.
            const change = patchOutlet(outlet.id, { cash_drawer_mode: on ? 'none' : 'counted' });
            trackSave(change).catch(() => undefined);
          }}
        />
      </SettingsCard>
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
