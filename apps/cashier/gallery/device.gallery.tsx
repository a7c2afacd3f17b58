/*
 * Gallery pages for the parts that depend on language, locale, camera or photo library. Each page
 * is a small component that keeps its own state and feeds the parts fixed Indonesian samples, so
 * what appears can be compared by eye. The scan and photo pages reach for the device's own camera
 * and pictures, so they need a device or browser that offers them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useLocale } from '../i18n/I18nProvider';
import { AutoTranslateButton } from '../kit/autoTranslate/AutoTranslateButton';
import { formatClock } from '../kit/format/clock';
import { dataTime, formatDay } from '../kit/format/days';
import { fmtIDR } from '../kit/format/money';
import { fmtQty, fmtWeightG } from '../kit/format/quantity';
import { LangSwitcher } from '../kit/LanguageSwitcher';
import { pickFromGallery } from '../kit/media/pickImage';
import { Btn } from '../kit/phone/Btn';
import { CameraScanSheet } from '../kit/scan/CameraScanSheet';
import { ScannedLine, ScanWarning } from '../kit/scan/ScannedLine';
import { Text } from '../kit/text/Text';
import { TextInput } from '../kit/text/TextInput';
import type { GalleryPage } from './pages';

function Languages() {
  const [names, setNames] = useState<Record<string, string>>({});
  // Each entry serves twice: as the data of a text field and as a target of the translate button,
  // so a translation lands in the field that a person can also edit.
  const fields = ['en-US', 'zh-CN'].map((lang) => ({
    lang,
    value: names[lang] ?? '',
    // Builds on the latest state. If the button fills both languages in one go, spreading the
    // names from this render would let the second write undo the first.
    setValue: (text: string) => setNames((now) => ({ ...now, [lang]: text })),
  }));
  return (
    <View style={{ gap: 24, maxWidth: 360 }}>
      <View style={{ flexDirection: 'row', gap: 16 }}>
        <LangSwitcher />
        <LangSwitcher compact />
      </View>
      {fields.map(({ lang, value, setValue }) => (
        <TextInput key={lang} aria-label={lang} placeholder={lang} value={value} onChangeText={setValue} />
      ))}
      <AutoTranslateButton source="Kopi susu" targets={fields} />
    </View>
  );
}

function Formats() {
  const locale = useLocale();
  // Months count from 0, so this is 5 January 2026, 09:30 in the device's own time zone.
  const morning = new Date(2026, 0, 5, 9, 30);
  const shown = [
    fmtIDR(1234567),
    fmtQty(1234.5),
    fmtWeightG(1250),
    formatClock({ h: 9, m: 30 }, locale),
    formatDay(morning, locale),
    dataTime(morning.getTime(), locale),
  ];
  // The formatted text is the key, so the samples must be chosen to give different results in
  // every locale.
  return shown.map((text) => <Text key={text}>{text}</Text>);
}

function Scanning() {
  const [open, setOpen] = useState(false);
  const [qty, setQty] = useState(0);
  // Only the quantity is live; the stock note and the flag are fixed to show where they appear.
  // The line above the sheet overrides the quantity with 10, so scanning does not move it.
  const line = { qty, qtyText: `${qty} pcs`, sub: 'Sistem 12, selisih 2', flag: 'Belum ada harga' };
  return (
    <View style={{ gap: 24, maxWidth: 420 }}>
      <Btn label="Pindai" onPress={() => setOpen(true)} />
      <ScannedLine
        name="Kopi bubuk robusta 250 g"
        line={{ ...line, qty: 10, qtyText: '10 pcs' }}
        onMinusOne={() => {}}
      />
      <ScanWarning text="8991002 belum ada di daftar" />
      <CameraScanSheet
        open={open}
        onClose={() => setOpen(false)}
        onCode={(code) => {
          // Every code counts towards the same line, whatever it says: the first scan takes 0 to
          // 1, the next, even of another product, takes it to 2. The code itself is returned as
          // key and name, as there is no product list to look it up in.
          setQty(qty + 1);
          return { kind: 'counted', key: code, name: code };
        }}
        lineOf={() => line}
        onMinusOne={() => setQty(qty - 1)}
      />
    </View>
  );
}

function Photo() {
  const [told, setTold] = useState('');
  const pick = async () => {
    // An empty result, as when nothing was picked, clears the line instead of leaving the previous
    // picture's details.
    const image = await pickFromGallery();
    setTold(image ? `${image.fileName} ${image.width} x ${image.height}, ${image.sizeBytes} byte` : '');
  };
  return (
    <View style={{ gap: 16, maxWidth: 360 }}>
      <Btn label="Pilih foto" onPress={() => void pick()} />
      <Text>{told}</Text>
    </View>
  );
}

export const pages: GalleryPage[] = [
  { title: 'Languages', render: () => <Languages /> },
  { title: 'Formats', render: () => <Formats /> },
  { title: 'Scanning', render: () => <Scanning /> },
  { title: 'Photos', render: () => <Photo /> },
];
