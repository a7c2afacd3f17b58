/**
 * Indonesian messages for a full class, a busy instructor, an incomplete schedule and a wrong
 * service.
 */
export const texts = {
  'error.code.classFull': 'Kelas ini sudah penuh.',
  'error.code.classInstructorBusy': 'Pengajarnya sudah punya jadwal di jam itu.',
  'error.code.classTemplateInvalid': 'Jadwal kelasnya belum lengkap. Periksa lagi, ya.',
  'error.code.classItemInvalid': 'Pilih layanan kelas yang benar.',
};
