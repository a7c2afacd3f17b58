/** Each refusal: its code, which decides the text on the screen, and a message for logs. */
const REFUSALS = {
  managerRejected: ['manager_pin_rejected', 'PIN manajer salah atau peran tidak cukup.'],
  pinRejected: ['manager_pin_rejected', 'PIN salah.'],
  pinOrRoleRejected: ['manager_pin_rejected', 'PIN salah atau peran tidak cukup.'],
  approverNotAllowed: ['approver_not_allowed', 'Orang ini tidak boleh menyetujui tindakan itu.'],
  lockedDaily: ['pin_locked_daily', 'PIN dikunci sampai besok karena terlalu banyak percobaan.'],
  locked: ['manager_pin_locked', 'Terlalu banyak percobaan PIN. Coba lagi dalam 5 menit.'],
  lockedOffline: [
    'manager_pin_locked_offline',
    'Terlalu banyak percobaan PIN saat offline. Orang ini harus menyetujui sekali saat kasir online dulu.',
  ],
  requiresOnline: [
    'manager_requires_online',
    'Refund butuh koneksi internet — otorisasi manajer tidak bisa dilakukan offline.',
  ],
  managerUnknownHere: [
    'manager_offline_unavailable',
    'Tidak bisa terhubung. Manajer harus login online di perangkat ini lebih dulu agar bisa otorisasi offline.',
  ],
  personUnknownHere: [
    'manager_offline_unavailable',
    'Tidak bisa terhubung. Orang ini harus login online di perangkat ini lebih dulu agar bisa otorisasi offline.',
  ],
  notCheckableHere: [
    'manager_offline_unavailable',
    'PIN tidak bisa diperiksa di perangkat ini sekarang. Coba lagi saat online.',
  ],
  managerExpired: [
    'manager_offline_expired',
    'Verifikasi manajer offline kedaluwarsa. Manajer harus login online lebih dulu.',
  ],
  personExpired: [
    'manager_offline_expired',
    'Verifikasi offline kedaluwarsa. Orang ini harus login online lebih dulu.',
  ],
} as const;

/**
 * Names the case, not the code. `managerRejected`, `pinRejected` and `pinOrRoleRejected` share
 * 'manager_pin_rejected', so the screen can't tell them apart, while the logged message can.
 */
export type ApprovalRefusal = keyof typeof REFUSALS;

/** Nobody approved. Read like a refusal of the server, whoever refused. */
export class ApprovalError extends Error {
  /**
   * Without this, logs would show the inherited name "Error".
   */
  override name = 'ApprovalError';
  readonly code: string;
  /**
   * Repeats the code under `error`, next to the message. The constructor fills both places from
   * the same arguments, so they can't disagree.
   */
  readonly body: { error: string; message: string };

  /**
   * Takes any code, not just those of the table: `otherRefusal` passes on what the server sent.
   */
  constructor(code: string, message: string, options?: ErrorOptions) {
    super(message, options);
    this.code = code;
    this.body = { error: code, message };
  }
}

/**
 * Returns the error and leaves throwing to the caller. A call without `throw` would let the
 * approval go on as if nobody had refused. `cause` keeps the failure behind the refusal for
 * whoever looks into it.
 */
export function notApproved(refusal: ApprovalRefusal, cause?: unknown): ApprovalError {
  // 'lockedDaily', for example, gives the code 'pin_locked_daily' and its sentence about waiting
  // until tomorrow.
  const [code, message] = REFUSALS[refusal];
  return new ApprovalError(code, message, { cause });
}
