/*
 * Draws the start page of the rental settings: open tasks on top, then four cards that sum up
 * units, packages, rules and outlet, and the switch for turning rental off at the bottom. The
 * summaries are worked out from the given configuration on each render, largely by the functions
 * in `homeTexts`, and nothing is kept in state here. Pressing a summary card hands its page name
 * to `openRentalPage`, which does the moving.
 */
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalPackagePrices } from '@meradin/domain/rental/setup/packageReference';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { I, type IconComponent } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { ArtBadge } from '../../art/ArtBadge';
import { type RentalArtKey, resolveArt } from '../../art/artKeys';
import { outletToday } from '../outlet/holidayDates';
import { hoursSummary } from '../outlet/hoursSummary';
import { openRentalPage, type RentalPage } from '../settingsPage';
import { priceRange, rulesText, taxText, unitsText } from './homeTexts';
import { RentalSwitchCard } from './RentalSwitchCard';
import { TodoCard } from './TodoCard';

const MOST_PACKAGES = 3;

/** Where the rental stands: what has to be settled first, then each area with its state. */
export function HomePage(props: { config: RentalConfig; outlet: RentalOutlet; narrow: boolean }) {
  const t = useT();
  const locale = useLocale();
  const { config, outlet, narrow } = props;
  const { categories } = config;
  // Packages come before quota products, so they take the few places on the card first. Archived
  // quota products are dropped here and thus count neither in the list nor in the number left
  // over.
  const sold = [...config.packages, ...config.kuota_products.filter(({ archived }) => !archived)];
  // The year is that of the outlet's own day, so around New Year it can differ from the year on
  // the device.
  const year = outletToday(outlet, clockNow()).slice(0, 4);
  // Counts confirmed holidays of this year. One without an `outlet_id` takes on the id of this
  // outlet in the comparison and so counts for each outlet.
  const holidays = config.holidays.filter(
    (each) =>
      each.confirmed_at && (each.outlet_id ?? outlet.id) === outlet.id && each.date.startsWith(`${year}-`),
  );
  // With five items sold this is 2 and the card says so; with two it is -1, and the check for more
  // than zero hides the line.
  const left = sold.length - MOST_PACKAGES;
  // The page name serves as key, as part of the title's translation key and as target, so a new
  // page needs its `rental.nav` text. The React key matters in the narrow layout, where the cards
  // are rendered as an array.
  const card = (page: Exclude<RentalPage, 'home'>, icon: IconComponent, rows: ReactNode) => (
    <Press key={page} label={t(`rental.nav.${page}`)} onPress={() => openRentalPage(page)}>
      <SettingsCard title={t(`rental.nav.${page}`)} icon={icon} right={<Arrow />}>
        <View style={styles.rows}>{rows}</View>
      </SettingsCard>
    </Press>
  );
  const units = card(
    'unitHarga',
    I.Grid,
    categories.map(({ id, name, kind, image_key }) => (
      <Fact
        key={id}
        art={resolveArt({ categoryKey: image_key, kind })}
        label={name}
        value={unitsText(config, id, outlet.id, t)}
      />
    )),
  );
  // The `kind` field tells a package from a quota product. A package may cost different amounts,
  // while a product passes its one price twice, which `priceRange` prints as a single amount.
  const packages = card(
    'paketKuota',
    I.Ticket,
    <>
      {sold.slice(0, MOST_PACKAGES).map((each) => (
        <Fact
          key={each.id}
          label={each.name}
          value={priceRange('kind' in each ? rentalPackagePrices(config, each) : [each.price, each.price])}
        />
      ))}
      {sold.length === 0 && <Fact label={t('rental.home.noPackages')} />}
      {left > 0 && <Fact label={t('rental.home.more', { n: left })} />}
    </>,
  );
  const rules = card(
    'aturan',
    I.Settings,
    categories.map((each) => <Fact key={each.id} label={each.name} value={rulesText(each, t)} />),
  );
  const place = card(
    'outlet',
    I.Store,
    <>
      <Fact label={t('rental.outlet.hours.title')} value={hoursSummary(outlet, t, locale).value} />
      <Fact label={t('rental.home.outlet.pajak')} value={taxText(config, outlet.id, t)} />
      <Fact
        label={t('rental.home.outlet.holidays', { year })}
        value={t('rental.home.outlet.holidaysN', { n: holidays.length })}
      />
    </>,
  );
  // The narrow order is units, packages, rules, outlet. Side by side, units and rules share the
  // left column, so reading down the columns gives another order.
  return (
    <View style={styles.page}>
      <TodoCard config={config} outlet={outlet} />
      <View style={[styles.page, !narrow && styles.side]}>
        {narrow ? (
          [units, packages, rules, place]
        ) : (
          <>
            <View style={styles.column}>
              {units}
              {rules}
            </View>
            <View style={styles.column}>
              {packages}
              {place}
            </View>
          </>
        )}
      </View>
      <RentalSwitchCard />
    </View>
  );
}

/**
 * A component rather than a plain element, because the colour comes from a hook.
 */
const Arrow = () => <I.Chevron size={18} color={useThemeOnly().textMuted} />;

/**
 * Without a `value` just the label is drawn, as for the line that says how many more items there
 * are.
 */
function Fact({ art, label, value }: { art?: RentalArtKey; label: string; value?: string }) {
  return (
    <View style={styles.fact}>
      {art && <ArtBadge artKey={art} size={26} />}
      <SubText numberOfLines={2} style={styles.label}>
        {label}
      </SubText>
      {value && <Text style={styles.value}>{value}</Text>}
    </View>
  );
}

/**
 * `page` styles the outer stack and the inner one alike; `side` is laid over it when there is room
 * and turns the inner stack into a row, whose columns share the width equally.
 */
const styles = StyleSheet.create({
  page: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  column: { flex: 1, gap: 16 },
  rows: { paddingVertical: 10 },
  fact: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 12 },
  // A long value leaves it its words.
  label: { flexGrow: 1, flexShrink: 0, maxWidth: '60%', fontSize: 14, lineHeight: 18 },
  value: { flexShrink: 1, textAlign: 'right', fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
