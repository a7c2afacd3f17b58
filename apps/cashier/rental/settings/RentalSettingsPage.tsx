import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalConfigGaps } from '@meradin/domain/rental/setup/configGaps';
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { setSaveBar } from '../../kit/settings/saveBar';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { draftConfig, isEmptyDraft } from './configDraft';
import { discardRentalEdits, saveRentalEdits, useRentalEditing } from './draftStore';
import { OutletCard } from './OutletCard';
import { saveFailureText } from './saveFailure';
import { UnitsCard } from './UnitsCard';
import { usePricesCard } from './usePricesCard';

const SIDE_BY_SIDE_FROM = 1000;
const NARROW_BELOW = 700;

/** Prices and units of everything that is rented by the hour, a kind at a time. */
export function RentalSettingsPage({ config: saved, onExit }: { config: RentalConfig; onExit: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { width } = useWindowDimensions();
  const { draft, saving, failure } = useRentalEditing();
  const config = useMemo(() => draftConfig(saved, draft), [saved, draft]);
  const outletId = useTillOutlet()?.id;
  const outlet = config.outlets.find(({ id }) => id === outletId) ?? config.outlets[0];
  const [chosen, setChosen] = useState('');
  const category = config.categories.find(({ id }) => id === chosen) ?? config.categories[0];
  const dirty = !isEmptyDraft(draft);
  const scope = t('rental.panel');
  useEffect(() => {
    setSaveBar({ dirty, saving, scope, onSave: saveRentalEdits, onCancel: discardRentalEdits });
  }, [dirty, saving, scope]);
  useEffect(() => () => setSaveBar(null), []);

  const wide = width >= SIDE_BY_SIDE_FROM;
  const gaps = rentalConfigGaps(config).filter((each) => each.outletId === outlet?.id);
  const minutes = gaps.flatMap((each) => each.gaps).reduce((sum, gap) => sum + gap.toMin - gap.fromMin, 0);
  return (
    <KeyboardScrollView contentContainerStyle={[styles.page, width < NARROW_BELOW && styles.narrowPage]}>
      <View style={styles.head}>
        <Press label={t('common.back')} onPress={onExit} style={styles.back}>
          <I.ChevronL size={22} color={theme.text} />
        </Press>
        <Text role="heading" style={styles.title}>
          {scope}
        </Text>
        {config.categories.length > 1 && category && (
          <SegmentedTabs
            segments={config.categories.map(({ id, name }) => ({ id, label: name }))}
            value={category.id}
            onChange={setChosen}
          />
        )}
      </View>
      {failure !== null && <Note tone="danger">{saveFailureText(failure, t, locale)}</Note>}
      {minutes > 0 && <Note tone="gold">{t('rental.tarif.gapTitle', { n: Math.ceil(minutes / 60) })}</Note>}
      {category && outlet && (
        <CategoryPage
          key={category.id}
          saved={saved}
          config={config}
          categoryId={category.id}
          outletId={outlet.id}
          wide={wide}
          narrow={width < NARROW_BELOW}
        />
      )}
    </KeyboardScrollView>
  );
}

function CategoryPage(props: {
  saved: RentalConfig;
  config: RentalConfig;
  categoryId: string;
  outletId: string;
  wide: boolean;
  narrow: boolean;
}) {
  const { config, outletId, wide } = props;
  const outlet = config.outlets.find(({ id }) => id === outletId)!;
  const { card, pad } = usePricesCard({ ...props, outlet });
  return (
    <View style={[styles.parts, wide && styles.side]}>
      <View style={[styles.part, wide && styles.main]}>
        {card}
        {wide && <OutletCard config={config} outlet={outlet} />}
      </View>
      <View style={[styles.part, wide && styles.aside]}>{pad ?? <UnitsCard {...props} />}</View>
      {!wide && <OutletCard config={config} outlet={outlet} />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { padding: 24, gap: 12 },
  narrowPage: { padding: 16 },
  head: { minHeight: 44, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  back: { width: 44, height: 44, marginLeft: -12, alignItems: 'center', justifyContent: 'center' },
  title: { marginRight: 12, fontSize: 19, lineHeight: 25, fontWeight: '700' },
  parts: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  part: { gap: 16 },
  main: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  aside: { width: 360 },
});
