/*
 * Gallery pages for the basic look of the kit: buttons, spinners, steppers, pills, monograms, text
 * styles, the splash and the icons. Variants are drawn from lists, so a page is mostly a loop over
 * names with one sample for each. Apart from the steppers, which share a count, nothing here keeps
 * state in this code. The splash is the one page marked full, so it gets the whole window.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { I, type IconName } from '../kit/icons/I';
import { LoadingSplash } from '../kit/LoadingSplash';
import { Spinner } from '../kit/motion/Spinner';
import { Btn, type BtnVariant } from '../kit/phone/Btn';
import { Eyebrow } from '../kit/phone/Eyebrow';
import { Monogram } from '../kit/phone/Monogram';
import { Pill, type PillTone } from '../kit/phone/Pill';
import { Stepper } from '../kit/phone/Stepper';
import { ProblemText } from '../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../kit/text/Text';
import type { GalleryPage } from './pages';

const Row = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 }}>{children}</View>
);

/**
 * The type rejects a name that is no variant but does not notice one that is absent, so a new
 * variant has to be added here by hand. The same goes for the tones below.
 */
const VARIANTS: BtnVariant[] = ['primary', 'tonal', 'ghost', 'dark', 'warning', 'danger'];
const TONES: PillTone[] = ['neutral', 'success', 'warning', 'danger', 'gold'];

/**
 * Besides the variants this shows the harder cases: disabled, loading in two variants, and a label
 * too long for one line on a phone, at full width.
 */
function Buttons() {
  return (
    <>
      <Row>
        {VARIANTS.map((variant) => (
          <Btn key={variant} variant={variant} label={`Simpan ${variant}`} icon="printer" />
        ))}
      </Row>
      <Row>
        <Btn label="Bayar Rp 185.000" disabled />
        <Btn label="Bayar Rp 185.000" loading />
        <Btn label="Simpan" variant="tonal" loading />
      </Row>
      <Btn label="Bayar Rp 185.000" full />
      <Btn label="Kirim tagihan yang belum dibayar ke pelanggan lewat pesan" variant="tonal" full />
      <Row>
        <Spinner />
        <Spinner size="large" />
        <Spinner size={50} />
      </Row>
    </>
  );
}

function Choices() {
  const caption = 'Pesanan';
  const [count, setCount] = useState(2);
  // Spread into all five steppers. The first three show the shared count in three sizes, so they
  // move together from 2. The other two stay at 1 and 9 to hold the trash and the upper limit in
  // view, yet a change reported by them still moves the first three.
  const change = { onDec: () => setCount(count - 1), onInc: () => setCount(count + 1) };
  return (
    <>
      <Eyebrow>{caption}</Eyebrow>
      <Row>
        <Stepper value={count} {...change} sm />
        <Stepper value={count} {...change} />
        <Stepper value={count} {...change} lg />
        <Stepper value={1} {...change} onTrash={() => {}} />
        <Stepper value={9} {...change} incDisabled />
      </Row>
      <Row>
        {TONES.map((tone) => (
          <Pill key={tone} tone={tone}>
            {tone === 'success' ? 'Cocok' : 'Sisa 3'}
          </Pill>
        ))}
      </Row>
      <Row>
        {['Rani Putri', 'Budi', 'toko maju jaya', 'Kopi Serambi', '王 小明', 'Dewi Lestari'].map((name) => (
          <Monogram key={name} label={name} />
        ))}
        <Monogram label="Rani Putri" size={64} radius={32} />
      </Row>
    </>
  );
}

/**
 * Reads the names from the icon set itself, so a new icon shows up without a change here.
 * Object.keys gives plain strings, hence the cast.
 */
const Icons = () => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 16 }}>
    {(Object.keys(I) as IconName[]).map((name) => {
      // The capital letter matters: JSX takes a lower-case tag for a built-in element and would
      // not look up the variable.
      const Drawing = I[name];
      return (
        <View key={name} style={{ width: 88, alignItems: 'center', gap: 6 }}>
          <Drawing />
          <Text style={{ fontSize: 12 }}>{name}</Text>
        </View>
      );
    })}
  </View>
);

/**
 * Samples for checking fonts by eye. The four weights repeat one line that mixes Latin letters,
 * digits and Chinese, where a font without those characters falls back to another. The nested
 * texts show that an inner weight or size changes its own words and leaves the rest of the line
 * alone.
 */
const Texts = () => (
  <>
    <Text style={{ fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 28, lineHeight: 36 }}>
      Buka shift
    </Text>
    {(['400', '500', '600', '700'] as const).map((fontWeight) => (
      <Text key={fontWeight} style={{ fontSize: 18, fontWeight }}>
        {fontWeight} Rp 185.000 · Es Kopi Susu Aren · 收银台 营业额
      </Text>
    ))}
    <Text style={{ fontSize: 16 }}>
      Total <Text style={{ fontWeight: '700' }}>185.000</Text> dan{' '}
      <Text style={{ fontSize: 20 }}>kembali</Text>
    </Text>
    <SubText>Tunai, pukul 10.42</SubText>
    <MutedText>Belum ada catatan</MutedText>
    <ProblemText>Server belum menjawab. Coba lagi.</ProblemText>
    <Text style={{ fontFamily: 'JetBrainsMono_500Medium' }}>INV-2024-00012</Text>
  </>
);

/**
 * These titles are what the gallery parameter in the address asks for, so renaming one breaks
 * addresses that use the old title.
 */
export const pages: GalleryPage[] = [
  { title: 'Buttons', render: () => <Buttons /> },
  { title: 'Choices', render: () => <Choices /> },
  { title: 'Texts', render: () => <Texts /> },
  { title: 'Splash', full: true, render: () => <LoadingSplash label="Menyiapkan kasir…" /> },
  { title: 'Icons', render: () => <Icons /> },
];
