import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gradient } from '../../kit/Gradient';
import { I, type IconComponent } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { themeFor } from '../../kit/theme/schemes';

/** Always light: they are pictures, and so are their texts. */
const C = themeFor('solid-light');
const { brand: ACCENT, onBrand } = C.gradients;

const CARDS: Record<string, () => ReactNode> = {
  meja: TablePlan,
  sewa: Rental,
  pesanan: KitchenOrder,
  wallet: Payment,
  scan: ScannedSale,
  stok: LowStock,
  member: MemberCard,
  petugas: WhoServes,
};

/** What the till looks like there, in small. */
export function DemoCard({ art }: { art: string }) {
  const Card = (Object.hasOwn(CARDS, art) && CARDS[art]) || TablePlan;
  return (
    <View style={styles.frame}>
      <Gradient colors={ACCENT} direction="right" style={styles.edge} />
      <View style={styles.body}>
        <Card />
      </View>
    </View>
  );
}

function Words(props: { text: string | number; size?: number; bold?: boolean; color?: string }) {
  const { size = 10, bold, color = C.text } = props;
  return (
    <Text
      numberOfLines={1}
      style={{ fontSize: size, lineHeight: Math.round(size * 1.4), fontWeight: bold ? '700' : '500', color }}
    >
      {props.text}
    </Text>
  );
}

function Head({ icon: Icon, title, meta }: { icon: IconComponent; title: string; meta?: string }) {
  return (
    <View style={styles.row}>
      <View style={[styles.icon, { backgroundColor: C.brandTint }]}>
        <Icon size={14} color={C.brandText} />
      </View>
      <View style={styles.fill}>
        <Words text={title} size={12} bold />
        {meta && <Words text={meta} size={9} color={C.textMuted} />}
      </View>
    </View>
  );
}

function Strip(props: { left: string; right?: string; icon?: IconComponent; tone?: 'good' | 'brand' }) {
  const isGood = props.tone === 'good';
  const ink = isGood ? C.tonesGreen.fg : C.brandText;
  const { icon: Icon } = props;
  return (
    <View style={[styles.strip, { backgroundColor: isGood ? C.tonesGreen.bg : C.brandTint }]}>
      {Icon ? <Icon size={12} color={ink} /> : <View style={[styles.dot, { backgroundColor: ink }]} />}
      <View style={styles.fill}>
        <Words text={props.left} bold color={ink} />
      </View>
      {props.right ? <Words text={props.right} bold color={ink} /> : <I.Chevron size={12} color={ink} />}
    </View>
  );
}

function Tile(props: { state?: 'taken' | 'held' | 'chosen'; children: ReactNode }) {
  const { state } = props;
  if (state === 'taken') {
    return (
      <Gradient colors={ACCENT} style={styles.tile}>
        {props.children}
      </Gradient>
    );
  }
  const colors = {
    backgroundColor: state === 'held' ? C.tonesGold.bg : state === 'chosen' ? C.surface : C.chip,
    borderColor: state === 'chosen' ? C.brandText : C.chipBorder,
  };
  return <View style={[styles.tile, styles.lined, colors]}>{props.children}</View>;
}

function TablePlan() {
  const tile = (name: string) => {
    const state = name === '03' ? 'held' : name === '04' ? 'taken' : undefined;
    const ink = state === 'taken' ? onBrand : C.textSub;
    return (
      <Tile key={name} state={state}>
        <I.Table size={14} color={ink} />
        <Words text={name} bold color={ink} />
      </Tile>
    );
  };
  return (
    <>
      <Head icon={I.Table} title="Denah Meja" meta="Lantai 1 · 6 meja" />
      <View style={styles.tiles}>{['01', '02', '03'].map(tile)}</View>
      <View style={styles.tiles}>{['04', '05', '06'].map(tile)}</View>
      <Strip left="Meja 04 · 2 tamu" />
    </>
  );
}

function Rental() {
  const units = [
    ['Meja 1', '01:24'],
    ['Meja 2', '00:45'],
    ['Meja 3', '—'],
  ] as const;
  return (
    <>
      <Head icon={I.Clock} title="Biliar" meta="Rp 40.000/jam" />
      <View style={styles.tiles}>
        {units.map(([name, time]) => (
          <Tile key={name} state={time === '—' ? undefined : 'chosen'}>
            <Words text={name} size={9} color={C.textSub} />
            <Words text={time} bold />
          </Tile>
        ))}
      </View>
      <Strip tone="good" icon={I.Cash} left="Tagihan Meja 1" right="Rp 56.000" />
    </>
  );
}

function KitchenOrder() {
  const lines = [
    [2, 'Kopi Susu Aren'],
    [1, 'Butter Croissant'],
    [1, 'Es Teh Lemon'],
  ] as const;
  return (
    <>
      <Head icon={I.Soup} title="Pesanan #A-04" meta="Meja 04 · 2m lalu" />
      {lines.map(([count, name], place) => (
        <View key={name} style={styles.row}>
          <View style={[styles.badge, { backgroundColor: C.chip }]}>
            <Words text={`${count}×`} bold />
          </View>
          <View style={styles.fill}>
            <Words text={name} />
          </View>
          {place === 0 && <I.Check size={12} color={C.tonesGreen.fg} />}
        </View>
      ))}
      <View style={styles.track}>
        <I.Check size={10} color={C.brandText} />
        <Words text="Baru" size={9} />
        <View style={[styles.link, { backgroundColor: C.brandText }]} />
        <View style={[styles.dot, { backgroundColor: C.brandText }]} />
        <Words text="Disiapkan" size={9} bold />
        <View style={[styles.link, { backgroundColor: C.chipBorder }]} />
        <Words text="Siap" size={9} color={C.textMuted} />
      </View>
    </>
  );
}

function Payment() {
  const methods = [
    [I.Qr, 'QRIS'],
    [I.Cash, 'Tunai'],
    [I.Card, 'Kartu'],
  ] as const;
  return (
    <>
      <Words text="TOTAL TAGIHAN" size={9} color={C.textMuted} />
      <Words text="Rp 84.000" size={22} bold />
      <View style={styles.tiles}>
        {methods.map(([Icon, name], place) => (
          <Tile key={name} state={place === 0 ? 'chosen' : undefined}>
            <Icon size={14} color={place === 0 ? C.brandText : C.textSub} />
            <Words text={name} size={9} />
          </Tile>
        ))}
      </View>
      <Gradient colors={ACCENT} style={styles.button}>
        <Words text="Terima Pembayaran" size={11} bold color={onBrand} />
      </Gradient>
    </>
  );
}

const BARS = [3, 1.5, 2.5, 1, 3, 2, 1.5, 3, 1, 2.5, 1.5, 2, 3, 1];

function ScannedSale() {
  return (
    <>
      <View style={styles.finder}>
        {BARS.map((width, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a barcode never changes
          <View key={place} style={{ width, height: 34, backgroundColor: '#FFFFFF' }} />
        ))}
        <View style={[styles.beam, { backgroundColor: '#F87171' }]} />
      </View>
      <View style={styles.row}>
        <View style={[styles.icon, { backgroundColor: C.brandTint }]}>
          <Words text="KK" bold color={C.brandText} />
        </View>
        <View style={styles.fill}>
          <Words text="Kaos Katun Combed" bold />
          <Words text="Rp 99.000" size={9} color={C.textSub} />
        </View>
        <View style={[styles.badge, { backgroundColor: C.tonesGreen.bg }]}>
          <I.Plus size={9} color={C.tonesGreen.fg} />
          <Words text="1" bold color={C.tonesGreen.fg} />
        </View>
      </View>
      <View style={styles.ends}>
        <Words text="3 item" color={C.textMuted} />
        <Words text="Rp 211.000" size={12} bold />
      </View>
    </>
  );
}

function LowStock() {
  const goods = [
    ['Air Mineral 600ml', 248, 82],
    ['Gula Pasir 1kg', 12, 16],
  ] as const;
  return (
    <>
      <Head icon={I.Box} title="Stok Menipis" meta="248 SKU dipantau" />
      {goods.map(([name, count, percent]) => {
        const isLow = percent < 50;
        return (
          <View key={name} style={styles.good}>
            <View style={styles.ends}>
              <Words text={name} bold />
              <Words text={count} bold />
            </View>
            <View style={[styles.level, { backgroundColor: C.chip }]}>
              <Gradient
                colors={isLow ? ['#F59E0B', '#F59E0B'] : ACCENT}
                direction="right"
                style={[styles.level, { width: `${percent}%` }]}
              />
            </View>
            {isLow && (
              <View style={[styles.badge, { backgroundColor: C.tonesGold.bg }]}>
                <I.Torch size={9} color={C.tonesGold.fg} />
                <Words text="REORDER" size={8} bold color={C.tonesGold.fg} />
              </View>
            )}
          </View>
        );
      })}
      <Strip icon={I.Truck} left="Terima barang masuk" />
    </>
  );
}

function MemberCard() {
  return (
    <>
      <Gradient colors={ACCENT} direction="diagonal" style={styles.member}>
        <View style={styles.row}>
          <View style={[styles.face, { backgroundColor: 'rgba(255,255,255,0.25)' }]}>
            <Words text="SR" bold color={onBrand} />
          </View>
          <View style={styles.fill}>
            <Words text="Siti Rahma" size={12} bold color={onBrand} />
            <Words text="ID 8842 · sejak 2023" size={9} color={onBrand} />
          </View>
        </View>
        <View style={styles.ends}>
          <Words text="1.240 poin" size={16} bold color={onBrand} />
          <View style={styles.row}>
            <I.Crown size={11} color={onBrand} />
            <Words text="GOLD" size={9} bold color={onBrand} />
          </View>
        </View>
      </Gradient>
      <View style={styles.tiles}>
        <Tile>
          <I.Percent size={14} color={C.textSub} />
          <Words text="Diskon" size={9} />
        </Tile>
        <Tile>
          <I.Receipt size={14} color={C.textSub} />
          <Words text="Kasbon" size={9} />
        </Tile>
      </View>
    </>
  );
}

function WhoServes() {
  const people = [
    ['DN', 'Dani'],
    ['AR', 'Arif'],
    ['BG', 'Bagas'],
  ] as const;
  return (
    <>
      <Head icon={I.User} title="Potong Rambut" meta="Rp 50.000" />
      <View style={styles.tiles}>
        {people.map(([initials, name], place) => (
          <Tile key={name} state={place === 0 ? 'chosen' : undefined}>
            <View style={[styles.face, { backgroundColor: place === 0 ? C.brandTint : C.surface }]}>
              <Words text={initials} bold />
            </View>
            <Words text={name} size={9} />
          </Tile>
        ))}
      </View>
      <Strip tone="good" icon={I.Cash} left="Tip untuk Dani" right="Rp 10.000" />
    </>
  );
}

const styles = StyleSheet.create({
  frame: {
    width: 206,
    borderRadius: 18,
    overflow: 'hidden',
    backgroundColor: '#FFFFFF',
    boxShadow: '0 12px 32px rgba(15,23,42,0.16)',
  },
  edge: { height: 3 },
  body: { padding: 12, gap: 9 },
  fill: { flex: 1, minWidth: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  icon: { width: 28, height: 28, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
  tiles: { flexDirection: 'row', gap: 6 },
  tile: {
    flex: 1,
    minHeight: 40,
    padding: 4,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
  },
  lined: { borderWidth: 1 },
  strip: { flexDirection: 'row', alignItems: 'center', gap: 6, padding: 7, borderRadius: 9 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 3,
    paddingHorizontal: 5,
    paddingVertical: 2,
    borderRadius: 6,
  },
  track: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  link: { flex: 1, height: 2, borderRadius: 1 },
  button: { minHeight: 32, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  finder: {
    height: 62,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderRadius: 10,
    backgroundColor: '#0F172A',
  },
  beam: { position: 'absolute', left: 14, right: 14, top: 30, height: 2 },
  ends: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  good: { gap: 4 },
  level: { height: 5, borderRadius: 3, overflow: 'hidden' },
  member: { padding: 10, gap: 12, borderRadius: 12 },
  face: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
});
