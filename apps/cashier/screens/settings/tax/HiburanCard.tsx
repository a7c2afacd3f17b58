import { hiburanOn } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { patchHiburanTax } from '../../../api/outlet/hiburanTax';
import { putOutletModule } from '../../../api/outlet/outlets';
import { typeSetupOf, useTypeSetups } from '../../../api/outlet/typeSetups';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { percentOfBp } from '../../../kit/format/percent';
import { I } from '../../../kit/icons/I';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { trackSave } from '../../../kit/settings/saveStatus';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { chooseSettingsPanel } from '../../../shell/settingsPanel';
import { useRatesInUse } from '../hiburan/useRatesInUse';

const open = () => chooseSettingsPanel('hiburan');

/** The way to the tax on entertainment, and the question about it where the region usually asks for it. */
export function HiburanCard({ outlet, canEdit }: { outlet: Outlet; canEdit: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  useTypeSetups();
  const rates = useRatesInUse(outlet);
  if (hiburanOn(outlet)) {
    const [least, most] = [Math.min(...rates), Math.max(...rates)].map(percentOfBp);
    const range = least === most ? least : `${least}–${most}`;
    return (
      <SettingsCard>
        <SettingsRow
          label={t('hiburan.panel')}
          desc={
            rates.length > 0 ? t('hiburan.summaryTpl', { n: rates.length, range: range! }) : t('hiburan.none')
          }
          descTone={rates.length > 0 ? undefined : 'gold'}
          onPress={canEdit ? open : undefined}
          last
        >
          {canEdit && <I.Chevron size={18} color={theme.textMuted} />}
        </SettingsRow>
      </SettingsCard>
    );
  }
  const isDeclined = outlet.pbjt_declined_at !== null;
  if (!isDeclined && typeSetupOf(outlet.business_type)?.tax_hint !== 'pbjt') return null;

  const collect = () =>
    trackSave(putOutletModule(outlet.id, 'pajak_hiburan', true)).then(open, () => undefined);
  const decline = () => {
    // Another device may have answered before; the answer is the same then.
    const expected_version = outlet.hiburan_config?.version ?? 0;
    trackSave(patchHiburanTax(outlet.id, { expected_version, declined: true })).catch(() => undefined);
  };
  return (
    <SettingsCard>
      <SettingsRow
        label={t('hiburan.panel')}
        desc={t(isDeclined ? 'hiburan.declined' : 'hiburan.usual')}
        descTone={isDeclined ? undefined : 'gold'}
        last
        controlEnd
      >
        {canEdit && (
          <View style={styles.answers}>
            {!isDeclined && <GhostButton onPress={decline}>{t('hiburan.decline')}</GhostButton>}
            <GhostButton onPress={() => void collect()}>{t('hiburan.collect')}</GhostButton>
          </View>
        )}
      </SettingsRow>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  answers: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
