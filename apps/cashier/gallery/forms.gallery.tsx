/*
 * Shows the kit's buttons, chips, tabs, switches and search field side by side in their states.
 * The buttons page is static, with callbacks that do nothing or are left out. The choosing page
 * holds real state, so its controls can be tried, and several controls share one value to make
 * their variants comparable at the same setting.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { GhostButton } from '../kit/controls/GhostButton';
import { IconButton } from '../kit/controls/IconButton';
import { IOSSwitch } from '../kit/controls/IOSSwitch';
import { PrimaryButton } from '../kit/controls/PrimaryButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { SelectChip } from '../kit/controls/SelectChip';
import { ShowMoreRow } from '../kit/controls/ShowMoreRow';
import { StepBar } from '../kit/controls/StepBar';
import { TwoTapButton } from '../kit/controls/TwoTapButton';
import { ListSearch } from '../kit/form/ListSearch';
import { I } from '../kit/icons/I';
import { Tray } from '../kit/Tray';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { GalleryPage } from './pages';

/**
 * Wraps onto further lines, so a row of samples also fits a narrow window.
 */
const Row = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 }}>{children}</View>
);

/**
 * Does not wrap and stops growing at 460 pixels, like the foot of a sheet. A child with flex 1
 * takes the room that the others leave.
 */
const Footer = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', gap: 8, maxWidth: 460 }}>{children}</View>
);

const WORDS = {
  later: 'Bayar nanti',
  print: 'Cetak',
  add: 'Tambah printer',
  save: 'Simpan',
  retry: 'Coba lagi',
  remove: 'Hapus printer',
  test: 'Uji cetak',
};

const nothing = () => {};

function MainButtons() {
  // Meant for buttons inside Footer; the samples in a wrapping Row keep their natural width.
  const wide = { flex: 1 };
  return (
    <>
      <Footer>
        <GhostButton onPress={nothing}>{WORDS.later}</GhostButton>
        <PrimaryCta label="Bayar Rp 185.000" style={wide} />
      </Footer>
      <Footer>
        <GhostButton icon={I.Print}>{WORDS.print}</GhostButton>
        <IconButton icon={I.Print} label={WORDS.print} onPress={nothing} />
        <PrimaryCta label="Hapus shift" tone="danger" icon={I.Trash} style={wide} />
      </Footer>
      <Row>
        <PrimaryCta label="Menyimpan" busy icon={I.Check} />
        <PrimaryCta label="Kurang Rp 5.000" disabled />
        <PrimaryCta label="Pilih meja dulu" inactive />
      </Row>
      <Row>
        <PrimaryButton icon={I.Plus}>{WORDS.add}</PrimaryButton>
        <PrimaryButton disabled>{WORDS.save}</PrimaryButton>
        <GhostButton icon={I.Refresh}>{WORDS.retry}</GhostButton>
        <TwoTapButton danger label={WORDS.remove} confirm="Yakin hapus?" onConfirmed={nothing} />
        <GhostButton disabled>{WORDS.test}</GhostButton>
      </Row>
    </>
  );
}

const AMOUNTS = ['200.000', '500.000', '1.000.000'];

function Choosing() {
  const theme = useThemeOnly();
  // The state holds the label itself, so "500.000" is selected at first. Labels have to be unique,
  // or two chips would light up together.
  const [amount, setAmount] = useState(AMOUNTS[1]);
  // Has to be spelled exactly like one of the chips below, or none starts out active.
  const [filter, setFilter] = useState('Semua');
  // Both tab bars use this value, so a press on one moves the other and the normal and full width
  // forms always show the same tab.
  const [tab, setTab] = useState<'new' | 'sent'>('new');
  // Three switches share this, the second one inverted: while it is true, "Senyap" is off, and
  // turning that on passes true, which is stored as false. The locked switch has a fixed value.
  const [on, setOn] = useState(true);
  const [query, setQuery] = useState('');
  // With "as const" the ids keep their literal types, so the tab bar can pass them straight to
  // setTab. One count is zero to show that case too.
  const tabs = [
    { id: 'new', label: 'Baru', count: 7 },
    { id: 'sent', label: 'Terkirim', count: 0 },
  ] as const;
  // In the filter chips the count is the index times 3, so they get none, 3 and 6: zero is turned
  // into undefined, which leaves the count out. Only the middle chip has a dot, coloured from the
  // theme.
  return (
    <>
      <Row>
        {AMOUNTS.map((each) => (
          <SelectChip key={each} label={each} selected={each === amount} onPress={() => setAmount(each)} />
        ))}
        <SelectChip label="Habis" selected={false} disabled />
      </Row>
      <Tray isPadded style={{ paddingBottom: 16 }}>
        <Row>
          <ListSearch value={query} onChange={setQuery} label="Cari pesanan" />
        </Row>
        <ChipRow>
          {['Semua', 'Menunggu', 'Selesai'].map((each, index) => (
            <FilterChip
              key={each}
              label={each}
              count={index * 3 || undefined}
              dot={index === 1 ? theme.tonesGold.border : undefined}
              active={each === filter}
              onPress={() => setFilter(each)}
            />
          ))}
        </ChipRow>
      </Tray>
      <SegmentedTabs segments={tabs} value={tab} onChange={setTab} />
      <SegmentedTabs segments={tabs} value={tab} onChange={setTab} fullWidth />
      <Row>
        <IOSSwitch value={on} onValueChange={setOn} accessibilityLabel="Suara" />
        <IOSSwitch value={!on} onValueChange={(off) => setOn(!off)} accessibilityLabel="Senyap" />
        <IOSSwitch value={on} size="sm" onValueChange={setOn} accessibilityLabel="Suara kecil" touchTarget />
        <IOSSwitch value disabled accessibilityLabel="Terkunci" />
      </Row>
      <StepBar step={2} labels={['Toko', 'Menu', 'Printer', 'Selesai']} />
      <ShowMoreRow count={25} onPress={nothing} />
    </>
  );
}

export const pages: GalleryPage[] = [
  { title: 'Main buttons', render: () => <MainButtons /> },
  { title: 'Choosing', render: () => <Choosing /> },
];
