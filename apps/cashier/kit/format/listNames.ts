const COMMA_AND: Record<string, [comma: string, and: string]> = {
  'en-US': [', ', ' and '],
  'zh-CN': ['、', '和'],
};

/** "Raka, Nina dan Bima": Android's engine has no `Intl.ListFormat`. */
export function listNames(names: readonly string[], locale: string): string {
  const [comma, and] = COMMA_AND[locale] ?? [', ', ' dan '];
  return [names.slice(0, -1).join(comma), ...names.slice(-1)].filter(Boolean).join(and);
}
