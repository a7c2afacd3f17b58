package android.graphics;

public class Typeface {
  public static final Typeface SANS_SERIF = new Typeface();
  public static final int NORMAL = 0;
  public static final int BOLD = 1;

  public static Typeface create(Typeface family, int style) {
    return family;
  }
}
