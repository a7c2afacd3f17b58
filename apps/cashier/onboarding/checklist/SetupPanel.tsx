import { businessTypeBySlug } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { typeSetupOf, workerNoun, workerTermsOf } from '../../api/outlet/typeSetups';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Pill } from '../../kit/settings/Pill';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useSession } from '../../session/SessionContext';
import { openView } from '../../shell/currentView';
import { openSetup } from '../../shell/onboardingMarks';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { openTaxQuestion } from '../../shell/taxQuestion';
import { openStockPlace } from '../../stock/stockPlace';
import { typeNameOf } from '../typeName';
import { NextStepsCard } from '../typeSwitch/NextStepsCard';
import { TypeSwitchSheet } from '../typeSwitch/TypeSwitchSheet';
import { goToQuestion, resumeSetup } from '../wizard/answers';
import { HalalSheet } from './HalalSheet';
import { isOptional, PANEL_OF, type SetupRowId } from './setupRows';
import { TypeResumeCard } from './TypeResumeCard';
import { type SetupRow, useChecklist } from './useChecklist';
import { useHalalWarning } from './useHalalWarning';

/** What is still missing, each one tap away. */
export function SetupPanel() {
  const outlet = useTillOutlet();
  return outlet ? <Checklist outlet={outlet} /> : null;
}

function Checklist({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const { staffId } = useSession().session;
  const worker = workerNoun(workerTermsOf(outlet), useLocale());
  const rows = useChecklist(outlet);
  const halal = useHalalWarning();
  const [asksHalal, setAsksHalal] = useState(false);
  const [switches, setSwitches] = useState(false);
  const known = businessTypeBySlug(outlet.business_type);
  const typeName = typeNameOf(outlet, t);
  const isShop = outlet.vertical === 'retail';
  const setUp = (at: 'profile' | 'menu') => {
    resumeSetup(staffId);
    goToQuestion(at);
    openSetup();
  };
  const open = (id: SetupRowId) => {
    const panel = PANEL_OF[id];
    if (panel) requestSettingsPanel(panel);
    else if (id === 'menu') setUp('menu');
    else if (id === 'pajak') openTaxQuestion();
    else if (id === 'stok') {
      openStockPlace('count');
      openView('stok');
    } else setAsksHalal(true);
  };
  const row = ({ id, done }: SetupRow, last: boolean) => (
    <SettingsRow
      key={id}
      icon={done ? I.Check : undefined}
      label={t(labelKey(id, outlet), { worker })}
      desc={(id === 'halal' && halal?.text) || t(done ? 'setupList.done' : `setupList.${id}.hint`)}
      badge={!done && isOptional(id, outlet) ? <Pill>{t('setupList.optional')}</Pill> : undefined}
      onPress={() => open(id)}
      last={last}
    >
      <I.Chevron size={18} color={theme.textMuted} />
    </SettingsRow>
  );
  // What is open stands first, and the rest stays within reach.
  const sorted = [...rows].sort((one, other) => Number(one.done) - Number(other.done));
  return (
    <View style={styles.cards}>
      <NextStepsCard outletId={outlet.id} />
      <SettingsCard title={t('setupList.countTpl', countOf(rows))}>
        {sorted.map((each, at) => row(each, at === sorted.length - 1))}
      </SettingsCard>
      {known && isTypeUnfinished(outlet, rows) && <TypeResumeCard outlet={outlet} name={typeName} />}
      <SettingsCard>
        {outlet.vertical !== 'fnb' && !typeSetupOf(outlet.business_type)?.recommended.length && (
          <SettingsRow
            icon={I.Bag}
            label={t(isShop ? 'setupList.features.retail' : 'setupList.features')}
            desc={t('setupList.features.hint')}
            onPress={() => requestSettingsPanel('features')}
          >
            <I.Chevron size={18} color={theme.textMuted} />
          </SettingsRow>
        )}
        <SettingsRow
          icon={I.Store}
          label={t('typeSwitch.title')}
          desc={
            isShop
              ? t('setupList.alsoWorksTpl', { type: typeName, service: t('businessKind.service') })
              : typeName
          }
          onPress={() => setSwitches(true)}
          last
        >
          <I.Chevron size={18} color={theme.textMuted} />
        </SettingsRow>
      </SettingsCard>
      <View style={styles.again}>
        <GhostButton icon={I.Refresh} onPress={() => setUp('profile')}>
          {t('setupList.again')}
        </GhostButton>
      </View>
      {switches && <TypeSwitchSheet outlet={outlet} onClose={() => setSwitches(false)} />}
      {asksHalal && <HalalSheet onClose={() => setAsksHalal(false)} />}
    </View>
  );
}

/** Somebody named the type, and it never got what belongs to it. */
const isTypeUnfinished = ({ vertical, type_setup_at }: Outlet, rows: readonly SetupRow[]): boolean =>
  vertical === 'service' && !type_setup_at && rows.some(({ id, done }) => id === 'menu' && !done);

export const countOf = (rows: readonly SetupRow[]) => ({
  done: rows.filter(({ done }) => done).length,
  total: rows.length,
});

const labelKey = (id: SetupRowId, { vertical }: Outlet) =>
  id === 'tamu' && vertical === 'fnb'
    ? 'guest.panel'
    : id === 'menu' && vertical !== 'fnb'
      ? `setupList.menu.${vertical}`
      : `setupList.${id}`;

const styles = StyleSheet.create({ cards: { gap: 16 }, again: { alignItems: 'flex-start' } });
