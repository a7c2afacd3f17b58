package id.meradin.printerlinks;

import android.graphics.Bitmap;
import android.graphics.Canvas;
import android.graphics.Paint;
import android.graphics.Typeface;
import java.util.List;

/** Draws characters that a printer lacks, in black and white: eight dots a byte, the leftmost in the highest bit. */
final class TextCells {
  /** Below half of full black, thin strokes survive the cut to black and white. */
  private static final int INK = 112;

  private static final int LINE_HEIGHT = 24;

  private TextCells() {}

  /**
   * @param places for each character where it begins and how many dots across it has
   */
  static byte[] draw(List<String> chars, List<Integer> places, int rowBytes, int height, int stretch, boolean bold) {
    int width = rowBytes * 8;
    Bitmap picture = Bitmap.createBitmap(width, height, Bitmap.Config.ARGB_8888);
    Canvas canvas = new Canvas(picture);
    Paint paint = new Paint(Paint.ANTI_ALIAS_FLAG);
    paint.setTypeface(Typeface.create(Typeface.SANS_SERIF, bold ? Typeface.BOLD : Typeface.NORMAL));
    paint.setTextSize(Math.round(height * 0.92f));
    paint.setTextAlign(Paint.Align.CENTER);
    // Tall characters keep the width of one column each.
    paint.setTextScaleX((float) stretch * LINE_HEIGHT / height);
    float baseline = height / 2f + 1 - (paint.ascent() + paint.descent()) / 2;
    for (int at = 0; at < chars.size(); at++) {
      canvas.drawText(chars.get(at), places.get(2 * at) + places.get(2 * at + 1) / 2f, baseline, paint);
    }

    int[] pixels = new int[width * height];
    picture.getPixels(pixels, 0, width, 0, 0, width, height);
    picture.recycle();
    byte[] dots = new byte[rowBytes * height];
    for (int dot = 0; dot < pixels.length; dot++) {
      if (pixels[dot] >>> 24 > INK) dots[dot >> 3] |= (byte) (128 >> (dot & 7));
    }
    return dots;
  }
}
