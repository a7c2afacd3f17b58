import { percentOf, ppnOnServiceChargeFor } from '@meradin/domain/bill/outletCharges';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { padTextOf, padValue } from '../../../kit/pad/padValue';
import { SectionLabel } from '../../../kit/settings/SectionLabel';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { RightNote, ServerSettings } from '../../../session/permissions/ServerSettings';
import { useCan } from '../../../session/permissions/useCan';
import { AddChip } from './AddChip';
import { HiburanCard } from './HiburanCard';
import { RateRow } from './RateRow';
import { RentalTaxCard } from './RentalTaxCard';
import { SampleSum } from './SampleSum';
import { TaxAnswerCard } from './TaxAnswerCard';
import { TaxChangeConfirmSheet } from './TaxChangeConfirmSheet';
import { padLiveLine, RATE_NAME_KEYS, type RateField, type TaxChange } from './taxChange';

const RATES: Record<Outlet['vertical'], readonly RateField[]> = {
  fnb: ['pb1_rate', 'default_service_charge_pct', 'ppn_rate', 'ppn_bm_rate'],
  service: ['ppn_rate', 'default_service_charge_pct', 'ppn_bm_rate'],
  retail: ['ppn_rate', 'ppn_bm_rate'],
};
const ROUNDING_OPTIONS = ['none', 'nearest_100', 'nearest_500'] as const;

export function TaxPanel() {
  const outlet = useOutletAsSet();
  return outlet ? <OutletTaxes outlet={outlet} /> : null;
}

/** What is added to the prices, on which orders, and how totals are rounded. */
function OutletTaxes({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const isLocked = useOnlineStatus() !== 'online';
  const canEdit = useCan('settings.tax.edit') && !isLocked;
  const [editing, setEditing] = useState<RateField | null>(null);
  const [change, setChange] = useState<TaxChange | null>(null);
  const fields = RATES[outlet.vertical];
  const isCharged = (field: RateField) => percentOf(outlet[field]) > 0;
  const charged = fields.filter(isCharged);
  const others = fields.filter((field) => !isCharged(field));
  const chargesBoth = isCharged('ppn_rate') && isCharged('default_service_charge_pct');
  const isAsked = outlet.tax_confirmed_at === null;
  const answer = <TaxAnswerCard outlet={outlet} canEdit={canEdit} />;
  return (
    <View style={styles.cards}>
      <SectionLabel first>{t('settings.scope.outletTpl', { outlet: outlet.name })}</SectionLabel>
      <RightNote needs="settings.tax.edit" />
      {isAsked && answer}
      <SettingsCard>
        <SampleSum outlet={outlet} />
        {charged.map((field) => (
          <RateRow
            key={field}
            outlet={outlet}
            field={field}
            canEdit={canEdit}
            last={!chargesBoth && others.length === 0 && field === charged.at(-1)}
            onEdit={() => setEditing(field)}
            onChange={setChange}
          />
        ))}
        {chargesBoth && (
          <ToggleRow
            label={t('settings.tax.ppnOnService')}
            value={ppnOnServiceChargeFor(outlet)}
            disabled={!canEdit}
            onChange={(on) => setChange({ kind: 'ppnService', on })}
            last={others.length === 0}
          />
        )}
        {others.length > 0 && (
          <SettingsRow label={t('settings.tax.others')} desc={t('settings.tax.othersOff')} last controlEnd>
            <View style={styles.chips}>
              {others.map((field) => (
                <AddChip
                  key={field}
                  label={t(RATE_NAME_KEYS[field])}
                  disabled={!canEdit}
                  onPress={() => setEditing(field)}
                />
              ))}
            </View>
          </SettingsRow>
        )}
      </SettingsCard>
      {outlet.vertical === 'fnb' && <RentalTaxCard outlet={outlet} />}
      {outlet.vertical === 'service' && <HiburanCard outlet={outlet} canEdit={canEdit} />}
      <ServerSettings needs="settings.outlet.manage">
        <SettingsCard>
          <SettingsRow
            label={t('settings.tax.rounding')}
            desc={t('settings.tax.roundingDesc')}
            last
            controlEnd
          >
            <Segmented
              options={ROUNDING_OPTIONS.map((id) => ({ id, label: t(`settings.tax.rounding.${id}`) }))}
              value={outlet.rounding_strategy ?? 'none'}
              onChange={(rounding_strategy) => {
                // The save status tells whether it worked; the choice shown is the outlet's own.
                trackSave(patchOutlet(outlet.id, { rounding_strategy })).catch(() => undefined);
              }}
            />
          </SettingsRow>
        </SettingsCard>
      </ServerSettings>
      {!isAsked && answer}
      {editing && (
        <PadEntrySheet
          open
          mode="percent"
          max={100}
          decimals={2}
          zeroOk
          icon={I.Percent}
          title={t(RATE_NAME_KEYS[editing])}
          subtitle={outlet.name}
          initial={padTextOf(percentOf(outlet[editing]))}
          replaceOnType
          liveLine={(text) => padLiveLine(t, outlet, editing, padValue(text))}
          primaryLabel={t('taxEdit.pad.next')}
          onClose={() => setEditing(null)}
          onSubmit={(text) => {
            const to = padValue(text) ?? 0;
            setEditing(null);
            if (to !== percentOf(outlet[editing])) setChange({ kind: 'rate', field: editing, to });
          }}
        />
      )}
      {change && <TaxChangeConfirmSheet outlet={outlet} change={change} onClose={() => setChange(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
