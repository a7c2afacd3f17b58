/*
 * Shows each category's packages and suggested packages in a card, with the prepaid hours in a
 * card of their own. A saved row, the add button and a suggestion all end in the same place: they
 * put a RentalPackage into the open state, and one PackageSheet edits it. Suggestions are matched
 * with the catalog's menu on the way there, so that their food becomes real variants. Nothing is
 * saved by opening one.
 */
import type { RentalConfig, RentalOutlet, RentalPackage } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import {
  type RentalPackageSuggestion,
  rentalPackagePrices,
  rentalPackageSuggestions,
} from '@meradin/domain/rental/setup/packageReference';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useCatalog } from '../../../catalog/useCatalog';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { fmtIDR } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { I } from '../../../kit/icons/I';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { kelasOf } from '../configPrices';
import { priceRange } from '../home/homeTexts';
import { KuotaCard } from './KuotaCard';
import { type MenuChoice, menuChoices } from './menuChoices';
import { PackageSheet } from './PackageSheet';

/**
 * Two hours, as the starting time of an empty package.
 */
const USUAL_MINUTES = 120;

/** Time at a price of its own, with or without food, for each kind of rental. */
export function PackagesPage(props: { config: RentalConfig; outlet: RentalOutlet; wide: boolean }) {
  const t = useT();
  const locale = useLocale();
  const { config, outlet, wide } = props;
  const { items } = useCatalog();
  // Built again only when the catalog or the language changes, not each time a sheet opens or
  // closes.
  const menu = useMemo(() => menuChoices(items, locale), [items, locale]);
  // One for the whole page, so at most one package is open. The sheet has its id as key, which
  // gives each package a fresh draft.
  const [open, setOpen] = useState<RentalPackage | null>(null);
  // Empty and suggested packages get a new id when opened, so they aren't found in the config and
  // count as new.
  const isNew = !config.packages.some(({ id }) => id === open?.id);
  return (
    <View style={[styles.page, wide && styles.side]}>
      {config.categories.map((category) => {
        // The classes do two jobs: they name a package's class and they decide which packages
        // belong to this card.
        const classes = kelasOf(config, category.id);
        const nameOf = (id: string) => classes.find((each) => each.id === id)?.name;
        // A package has no category of its own here. It belongs to this one if its class does, and
        // nameOf gives undefined for a class from elsewhere.
        const sold = config.packages.filter(({ kelas_id }) => nameOf(kelas_id) !== undefined);
        // Drawn below the saved packages in the same card, so a saved row is only the last one if
        // there are no suggestions.
        const suggested = rentalPackageSuggestions(config, category.id);
        // classes[0]! holds because the button that calls this is shown only when the category has
        // a class.
        const add = () =>
          setOpen({
            ...EMPTY,
            id: newClientEventId(),
            kelas_id: classes[0]!.id,
            duration_min: USUAL_MINUTES,
          });
        return (
          <View key={category.id} style={wide && styles.half}>
            <SettingsCard
              title={category.name}
              right={
                classes.length > 0 && (
                  <GhostButton icon={I.Plus} onPress={add}>
                    {t('rental.pkg.add')}
                  </GhostButton>
                )
              }
            >
              {sold.map((each, index) => (
                <SettingsRow
                  key={each.id}
                  label={each.name}
                  desc={[
                    timeSpan(each.duration_min, t),
                    classes.length > 1 && nameOf(each.kelas_id),
                    ...contentsOf(each, menu),
                  ]
                    .filter(Boolean)
                    .join(' · ')}
                  last={index === sold.length - 1 && suggested.length === 0}
                  onPress={() => setOpen(each)}
                  controlEnd
                >
                  <Price text={priceRange(rentalPackagePrices(config, each))} />
                </SettingsRow>
              ))}
              {suggested.map((each, index) => (
                <SettingsRow
                  key={each.key}
                  label={each.name}
                  desc={t('rental.pkg.suggested', { price: fmtIDR(each.price), normal: fmtIDR(each.normal) })}
                  last={index === suggested.length - 1}
                  controlEnd
                >
                  <GhostButton
                    accessibilityLabel={`${t('rental.pkg.take')} ${each.name}`}
                    onPress={() => setOpen(packageOf(each, menu))}
                  >
                    {t('rental.pkg.take')}
                  </GhostButton>
                </SettingsRow>
              ))}
            </SettingsCard>
          </View>
        );
      })}
      <View style={wide && styles.half}>
        <KuotaCard config={config} />
      </View>
      {open && (
        <PackageSheet
          key={open.id}
          config={config}
          outlet={outlet}
          menu={menu}
          sold={open}
          isNew={isNew}
          onClose={() => setOpen(null)}
        />
      )}
    </View>
  );
}

/**
 * What an empty package has before anything is chosen. The type leaves out id, class and duration,
 * so whoever spreads it must give them. The empty name and price 0 keep the sheet's apply button
 * disabled, and sales_days null means that its sale isn't limited.
 */
const EMPTY: Omit<RentalPackage, 'id' | 'kelas_id' | 'duration_min'> = {
  kind: 'table',
  name: '',
  price: 0,
  price_mode: 'fixed',
  paid_minutes: null,
  crossing_mode: 'fixed',
  sales_days: null,
  sales_start_min: 0,
  sales_end_min: 0,
  items: [],
};

/** "2 × Es teh" for each thing in a package. */
const contentsOf = ({ items }: Pick<RentalPackage, 'items'>, menu: readonly MenuChoice[]): string[] =>
  items.flatMap(({ item_variant_id, qty }) => {
    // A variant that the menu no longer has is left out of the row's text; the package still has
    // it, and the sheet shows it as gone.
    const choice = menu.find(({ variantId }) => variantId === item_variant_id);
    return choice ? [`${qty} × ${choice.label}`] : [];
  });

/** "Es Teh Manis" is an "Es teh" where the menu has no other. */
function dishCalled(name: string, menu: readonly MenuChoice[]): MenuChoice | undefined {
  // Both sides go through comparableName, or the comparison would depend on how each was typed.
  const wanted = comparableName(name);
  const called = menu.map((choice) => ({ choice, label: comparableName(choice.label) }));
  // The whole menu is searched for the exact name before a longer one may match, so the menu's
  // order can't put "es teh manis" before "es teh". The space after the name keeps to whole words:
  // "es teh" finds "es teh manis" but not "es tehtarik".
  const found =
    called.find(({ label }) => label === wanted) ??
    called.find(({ label }) => label.startsWith(`${wanted} `));
  return found?.choice;
}

/** With the food that its name promises. What the menu doesn't have, the name doesn't promise. */
function packageOf(suggested: RentalPackageSuggestion, menu: readonly MenuChoice[]): RentalPackage {
  // Counts by variant, not by name. A dish named twice becomes one entry with qty 2, and so do two
  // names that lead to the same variant.
  const items = new Map<string, number>();
  // Keeps undefined for a dish that isn't found, which the name below depends on. If one is
  // missing, everything from the first " + " is cut: "2 jam + Es teh + Kopi" becomes "2 jam". The
  // dishes that were found still come along as items.
  const dishes = suggested.itemNames.map((name) => dishCalled(name, menu));
  // Dishes that weren't found are passed over, so the package has only variants from the menu.
  for (const dish of dishes) if (dish) items.set(dish.variantId, (items.get(dish.variantId) ?? 0) + 1);
  return {
    id: newClientEventId(),
    kind: suggested.kind,
    kelas_id: suggested.kelasId,
    name: dishes.every(Boolean) ? suggested.name : suggested.name.replace(/ \+ .*$/, ''),
    price: suggested.price,
    price_mode: suggested.paidMinutes ? 'paid_minutes' : 'fixed',
    paid_minutes: suggested.paidMinutes,
    duration_min: suggested.durationMin,
    crossing_mode: 'fixed',
    sales_days: suggested.salesDays,
    sales_start_min: suggested.salesStartMin,
    sales_end_min: suggested.salesEndMin,
    items: [...items].map(([item_variant_id, qty]) => ({ item_variant_id, qty })),
  };
}

/**
 * Only saved packages show their price this way, with a chevron, as their whole row opens the
 * sheet; a suggestion has a button instead.
 */
function Price({ text }: { text: string }) {
  const theme = useThemeOnly();
  return (
    <>
      <Text style={styles.price}>{text}</Text>
      <I.Chevron size={16} color={theme.textMuted} />
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16 },
  side: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' },
  half: { flexGrow: 1, flexBasis: '45%' },
  price: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
