package android.graphics;

public abstract class Bitmap {
  public enum Config {
    ARGB_8888
  }

  public static Bitmap createBitmap(int width, int height, Config config) {
    throw new UnsupportedOperationException();
  }

  public abstract void getPixels(int[] pixels, int offset, int stride, int x, int y, int width, int height);

  public abstract void recycle();
}
