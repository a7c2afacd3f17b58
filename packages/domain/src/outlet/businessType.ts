/** Where people pay by the hour, and eat and drink beside it. */
const HIBURAN = [
  'billiard',
  'mahjong',
  'console',
  'karaoke',
  'lapangan',
  'board_game',
  'ruang_sewa',
  'warnet',
];
/** Before the owner's own word for a kind that has no name here: "sewa:Panahan". */
const OWN_KIND = 'sewa:';

/** What owners say that they run. */
export const BUSINESS_GROUPS = ['fnb', 'hiburan', 'retail', 'service'] as const;
export type BusinessGroup = (typeof BUSINESS_GROUPS)[number];

/** Of a place to play whose owner hasn't said yet what is played there. */
export const SOME_HIBURAN = `${OWN_KIND}hiburan`;

export const isHiburanBusinessType = (type: string | null | undefined): boolean =>
  HIBURAN.includes(type ?? '') || type?.startsWith(OWN_KIND) === true;
