const BY_KILO = /[\s,(]*(?:\/|\bper\b|\bse(?=kilo)|每)\s*(?:kg|kilo(?:gram)?|公斤)\)?\s*$/i;

/** "Lele per kg" is weighed, and called "Lele": what it costs is written with its unit anyway. Null for what is counted. */
export function nameByKilo(name: string): string | null {
  const short = name.replace(BY_KILO, '').trim();
  return short !== '' && short !== name.trim() ? short : null;
}
