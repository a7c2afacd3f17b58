import type { RentalConfig } from '@meradin/domain/rental/config';
import { type ReactNode, useCallback, useMemo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { MutedText, SubText } from '../../kit/text/Text';
import { useStillThere } from '../../kit/useStillThere';
import { ArtBadge } from '../art/ArtBadge';
import { resolveArt } from '../art/artKeys';
import { kpiOfUnit } from './boardKpi';
import { bebasBerikutnya } from './perluTindakan';
import { RentalCard } from './RentalCard';
import type { BoardTile } from './useRentalTiles';

const GAP = 8;
/** Three columns fit beside the open unit on a tablet of 1024 points. */
const TILE_MIN = 158;

/** All units by their kind, each kind with how many are free, or when the next one will be. */
export function UnitsGrid(props: {
  outletId: string;
  utcOffsetMin: number;
  config: RentalConfig;
  categories: RentalConfig['categories'];
  categoryOf: ReadonlyMap<string, string>;
  tiles: readonly BoardTile[];
  /** Those that are searched or filtered for, in their order. */
  shown: readonly BoardTile[];
  /** What they are searched or filtered by. */
  asked: string;
  nowSec: number;
  /** Between the edges of the page. */
  room: number;
  codeOf: (tableId: string) => string;
  chosen: string | null;
  onPick: (tableId: string) => void;
  /** Below them, in the same scroll. */
  children: ReactNode;
}) {
  const t = useT();
  const locale = useLocale();
  const { outletId, utcOffsetMin, config, categoryOf, nowSec, codeOf } = props;
  const kinds = props.categories.map((kind) => ({
    ...kind,
    shown: props.shown.filter(({ tableId }) => categoryOf.get(tableId) === kind.id),
  }));
  // On a phone whoever needs somebody comes first.
  const isThere = useStillThere(
    kinds.flatMap(({ shown }) => shown.map(({ tableId }) => tableId)),
    props.asked,
  );
  const { onPick } = props;
  const pick = useCallback((tableId: string) => isThere(tableId) && onPick(tableId), [isThere, onPick]);
  const columns = Math.max(2, Math.floor((props.room + GAP) / (TILE_MIN + GAP)));
  const artOf = useMemo(() => {
    const byId = new Map(config.categories.map((each) => [each.id, each]));
    return new Map(
      config.units.map(({ table_id, image_key: unitKey }) => {
        const of = byId.get(categoryOf.get(table_id) ?? '');
        return [table_id, resolveArt({ unitKey, categoryKey: of?.image_key, kind: of?.kind })];
      }),
    );
  }, [config, categoryOf]);
  return (
    <ScrollView style={styles.grid} contentContainerStyle={styles.content}>
      {kinds.map(({ id, name, image_key: categoryKey, kind, shown }) => {
        if (shown.length === 0) return null;
        // Whatever is shown of them.
        const all = props.tiles.filter(({ tableId }) => categoryOf.get(tableId) === id);
        const free = all.filter((each) => kpiOfUnit(each) === 'tersedia').length;
        const next = free === 0 ? bebasBerikutnya(all, nowSec) : null;
        return (
          <View key={id}>
            <View style={styles.kind}>
              <ArtBadge artKey={resolveArt({ categoryKey, kind })} size={20} />
              <SubText role="heading" aria-level={2} style={styles.name}>
                {name}
                <MutedText style={{ fontWeight: '500' }}>
                  {` · ${t('tables.freeTpl', { n: free })}`}
                  {next &&
                    `, ${t('rental.board.nextFreeTpl', {
                      code: codeOf(next.tableId),
                      time: fmtWall(next.at * 1000, utcOffsetMin, locale),
                    })}`}
                </MutedText>
              </SubText>
            </View>
            <View style={styles.tiles}>
              {shown.map((each) => (
                <View key={each.tableId} style={{ width: `${100 / columns}%`, padding: GAP / 2 }}>
                  <RentalCard
                    tile={each}
                    code={codeOf(each.tableId)}
                    outletId={outletId}
                    utcOffsetMin={utcOffsetMin}
                    art={artOf.get(each.tableId) ?? 'other'}
                    isChosen={each.tableId === props.chosen}
                    onPick={pick}
                  />
                </View>
              ))}
            </View>
          </View>
        );
      })}
      {props.children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  /** Room for the outer half of the gaps: tiles beyond its edge would let it scroll sideways. */
  grid: { flex: 1, minHeight: 0, marginHorizontal: -GAP / 2 },
  content: { gap: 12, paddingHorizontal: GAP / 2, paddingBottom: 80 },
  kind: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingBottom: 4 },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '700' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -GAP / 2 },
});
