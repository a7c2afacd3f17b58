import { useState } from 'react';
import { applyFieldKey } from './applyFieldKey';
import type { PadKey } from './padKeys';
import type { PadSheetField } from './padLeftKey';

export type FieldTexts = Record<string, string>;

interface Entry {
  texts: FieldTexts;
  activeKey?: string;
  /** Fields whose text the next digit extends; the others' it replaces. */
  touched: string[];
  resetKey: unknown;
}

/** The texts of several fields that share one pad. */
export function useFieldTexts(fields: PadSheetField[], initial: FieldTexts, resetKey: unknown) {
  const start = (): Entry => ({ texts: initial, activeKey: fields[0]?.key, touched: [], resetKey });
  const [entry, setEntry] = useState(start);
  if (!Object.is(entry.resetKey, resetKey)) setEntry(start());

  const { texts, touched } = entry;
  const active = fields.find(({ key }) => key === entry.activeKey);

  const onKey = (key: PadKey) => {
    if (!active) return;
    const text = texts[active.key] ?? '';
    const replaces = !touched.includes(active.key) && key !== 'back' && key !== 'sign';
    const emptied = active.opts?.signed && text.startsWith('-') ? '-' : '';
    const next = applyFieldKey(replaces ? emptied : text, key, active.mode, active.opts);
    setEntry({
      ...entry,
      texts: { ...texts, [active.key]: next },
      touched: key === 'sign' ? touched : [...touched, active.key],
    });
  };
  /** For quick values: typing after one starts a new number. */
  const setText = (field: string, text: string) =>
    setEntry({
      ...entry,
      texts: { ...texts, [field]: text },
      touched: touched.filter((key) => key !== field),
    });
  const activate = (activeKey: string) => setEntry({ ...entry, activeKey });

  return { texts, active, onKey, setText, activate, restore: () => setEntry(entry) };
}
