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

export const isHiburanBusinessType = (type: string | null | undefined): boolean =>
  HIBURAN.includes(type ?? '') || type?.startsWith(OWN_KIND) === true;
