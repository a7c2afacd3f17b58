package android.graphics;

public class Canvas {
  public Canvas(Bitmap picture) {}

  public void drawText(String text, float x, float y, Paint paint) {}
}
