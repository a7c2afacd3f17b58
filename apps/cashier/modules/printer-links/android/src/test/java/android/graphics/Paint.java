package android.graphics;

public class Paint {
  public static final int ANTI_ALIAS_FLAG = 1;

  public enum Align {
    CENTER
  }

  public Paint(int flags) {}

  public Typeface setTypeface(Typeface typeface) {
    return typeface;
  }

  public void setTextSize(float size) {}

  public void setTextAlign(Align align) {}

  public void setTextScaleX(float scale) {}

  public float ascent() {
    return 0;
  }

  public float descent() {
    return 0;
  }
}
