import { nameKey } from '@meradin/domain/catalog/nameKey';
import { asVertical } from '@meradin/domain/outlet/vertical';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { seedMenuPack } from '../../api/catalog/starterMenu';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { LANG_ORDER } from '../../i18n/lang';
import { shopKey } from '../../i18n/shopKey';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { catalogLists, reloadCatalog } from '../catalogStore';
import { itemWritten } from '../visibilitySignal';
import { BUSINESS_PACKS, type PackItem, SECTION_NAMES } from './businessPacks';
import { PackItemCard } from './PackItemCard';
import {
  packItemGroups,
  pickAll,
  type StarterPick,
  seedRequest,
  setPickPrice,
  togglePick,
} from './starterPick';

/** Fills a new menu from what such places usually sell: tick, set the prices, done. */
export function StarterMenuSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const margin = useIsPhone() ? 16 : 24;
  const vertical = asVertical(getTillOutlet()?.vertical) ?? 'fnb';
  const packs = BUSINESS_PACKS.filter((each) => each.vertical === vertical);
  const [pack, setPack] = useState(packs[0]!);
  const [pick, setPick] = useState<StarterPick>(new Map());
  const [priced, setPriced] = useState<PackItem | null>(null);
  const items = useStore(catalogLists)?.items;
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const taken = new Set(
    (items ?? []).flatMap((item) => (item.archived_at ? [] : nameKey(item.name_localized['id-ID']))),
  );
  const isThere = ({ name }: PackItem) => taken.has(nameKey(name[0]));

  const lang = useCurrentLang();
  const sectionName = (section: string) => SECTION_NAMES[section]?.[LANG_ORDER.indexOf(lang) - 1] ?? section;

  async function add() {
    setBusy(true);
    setError(null);
    try {
      const { created_count: count } = await seedMenuPack(seedRequest(pick, vertical));
      itemWritten();
      // Whoever reads that they were added sees them.
      await reloadCatalog();
      toast.show(t(shopKey(vertical, 'starterMenu.addedTpl'), { count }), { tone: 'success' });
      onClose();
    } catch (failure) {
      setError(translateApiError(failure, t));
      setBusy(false);
    }
  }

  return (
    <LargeSheet
      label={t(shopKey(vertical, 'starterMenu.title'))}
      onClose={busy ? undefined : onClose}
      overlay={
        priced && (
          <PadEntrySheet
            open
            title={priced.name[0]}
            initial={String(pick.get(priced) ?? priced.price)}
            replaceOnType
            primaryLabel={t('common.save')}
            onClose={() => setPriced(null)}
            onSubmit={(text) => {
              setPick((now) => setPickPrice(now, priced, padMoney(text)));
              setPriced(null);
            }}
          />
        )
      }
    >
      <SheetHeader
        title={t(shopKey(vertical, 'starterMenu.title'))}
        subtitle={t(shopKey(vertical, 'starterMenu.hint'))}
        margin={margin}
        onClose={onClose}
      />
      {packs.length > 1 && (
        <ChipRow inset={margin} style={styles.packs}>
          {packs.map((each) => (
            <FilterChip
              key={each.slug}
              label={t(`starterMenu.pack.${each.slug}`)}
              active={each === pack}
              onPress={() => setPack(each)}
            />
          ))}
        </ChipRow>
      )}
      <ScrollView
        key={pack.slug}
        style={styles.list}
        contentContainerStyle={[styles.groups, { paddingHorizontal: margin }]}
      >
        {packItemGroups(pack).map(({ category, items }) => (
          <View key={category} style={styles.group}>
            <View style={styles.head}>
              <Text style={styles.category}>{sectionName(category)}</Text>
              {items.some((item) => !pick.has(item) && !isThere(item)) && (
                <GhostButton
                  accessibilityLabel={t('starterMenu.allOfTpl', { category: sectionName(category) })}
                  onPress={() =>
                    setPick((now) =>
                      pickAll(
                        now,
                        items.filter((item) => !isThere(item)),
                      ),
                    )
                  }
                >
                  {t('starterMenu.all')}
                </GhostButton>
              )}
            </View>
            <View style={styles.cards}>
              {items.map((item) => (
                <PackItemCard
                  key={item.name[0]}
                  item={item}
                  price={pick.get(item)}
                  isThere={isThere(item)}
                  onToggle={() => setPick((now) => togglePick(now, item))}
                  onPrice={() => setPriced(item)}
                />
              ))}
              {/* The last row is no wider than the others. */}
              <View style={styles.filler} />
              <View style={styles.filler} />
            </View>
          </View>
        ))}
      </ScrollView>
      <View style={[styles.foot, { borderColor: theme.rowRule, paddingHorizontal: margin }]}>
        {error && <Note tone="danger">{error}</Note>}
        <PrimaryCta
          label={
            pick.size
              ? t(shopKey(vertical, 'starterMenu.submitTpl'), { count: pick.size })
              : t(shopKey(vertical, 'starterMenu.none'))
          }
          disabled={pick.size === 0}
          busy={busy}
          onPress={() => void add()}
        />
      </View>
    </LargeSheet>
  );
}

const styles = StyleSheet.create({
  packs: { marginBottom: 12 },
  list: { flex: 1 },
  groups: { paddingBottom: 24, gap: 20 },
  group: { gap: 10 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  category: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  filler: { flexGrow: 1, flexBasis: 280, marginTop: -8 },
  foot: { borderTopWidth: 1, paddingVertical: 16, gap: 8 },
});
