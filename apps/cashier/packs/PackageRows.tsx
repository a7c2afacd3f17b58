/*
 * Turns a customer's packages into rows, one for each content of a package, with what is left and
 * how long it is good. Packages that are neither active nor expired are left out. Names come from
 * the catalogue, dates from the outlet's day, and the caller decides through its props whether a
 * row opens or carries buttons.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { daysBetween } from '@meradin/domain/schedule/businessDay';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PaketLot } from '@meradin/wire/packs/packages';
import type { ReactNode } from 'react';
import { clockNow } from '../api/http/serverClock';
import type { ItemChoice } from '../cart/newLine';
import { useCatalog } from '../catalog/useCatalog';
import { variantLabel } from '../catalog/variantLabel';
import { PaidAheadRow } from '../customers/book/PaidAheadRow';
import { useLocale, useT } from '../i18n/I18nProvider';
import { IconButton } from '../kit/controls/IconButton';
import { I } from '../kit/icons/I';
import { lastDayOf, outletDay, packageDay } from './packageDay';

/**
 * The limit itself counts: 7 days left is urgent, 8 is not.
 */
const URGENT_DAYS = 7;

/** What is left of a customer's packages, what ends first at the top. */
export function PackageRows(props: {
  lots: readonly PaketLot[];
  onOpen?: (lot: PaketLot) => void;
  /** Beside a content of which there is some left. */
  buttons?: (item: CatalogItem, choice: ItemChoice) => ReactNode;
}) {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  // Compares the ISO times as text. A package without an end counts as '9999' and so lands behind
  // every dated one; toSorted leaves the caller's array as it was.
  const sorted = props.lots
    .filter(({ status }) => status === 'active' || status === 'expired')
    .toSorted((a, b) => (a.expires_at ?? '9999').localeCompare(b.expires_at ?? '9999'));
  return sorted.flatMap((lot) =>
    lot.contents.map(({ content_item_id, variant_id, sessions_left, sessions }) => {
      // May be missing from the catalogue. The row then goes by the package's name and gets no
      // buttons.
      const item = knownItemsById.get(content_item_id);
      const variant = item?.variants?.find(({ id }) => id === variant_id);
      const size = variant && variantLabel(variant, 0, { locale });
      // Null days, for a package without a last day, must be told apart from 0, which means today.
      const until = lastDayOf(lot);
      const days = until ? daysBetween(outletDay(clockNow()), until) - 1 : null;
      // Negative days also pass the test for urgency below, so what has expired is marked urgent
      // too.
      const isOver = days !== null && days < 0;
      const date = until ? packageDay(until, locale) : '';
      // A content used beyond its number has a negative sessions_left: it shows as 0 and gets no
      // buttons.
      return (
        <PaidAheadRow
          key={`${lot.lot_id} ${content_item_id}`}
          figure={Math.max(0, sessions_left)}
          unit={t('paketSesi.ofTpl', { of: sessions })}
          title={[pickName(item ?? {}, locale) || lot.package_name, size].filter(Boolean).join(', ')}
          about={
            days === null
              ? t('paketSesi.lot.never')
              : isOver
                ? t('paketSesi.lot.expired', { date })
                : days <= URGENT_DAYS
                  ? t(days === 0 ? 'paketSesi.lot.today' : 'paketSesi.lot.soon', { n: days, date })
                  : t('paketSesi.lot.until', { date })
          }
          isUrgent={days !== null && days <= URGENT_DAYS}
          onOpen={props.onOpen && (() => props.onOpen?.(lot))}
        >
          {props.onOpen && (
            <IconButton icon={I.More} label={t('paketSesi.more')} onPress={() => props.onOpen?.(lot)} />
          )}
          {sessions_left > 0 && item && props.buttons?.(item, variant ? { variant } : {})}
        </PaidAheadRow>
      );
    }),
  );
}
