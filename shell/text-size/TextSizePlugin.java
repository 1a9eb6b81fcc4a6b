package com.torvek.field;

import android.webkit.WebSettings;
import android.webkit.WebView;
import org.apache.cordova.CordovaPlugin;

/** Has the text size of the device enlarge what is measured by the letters too, as browsers do, not the letters alone. */
public class TextSizePlugin extends CordovaPlugin {
  @Override
  protected void pluginInitialize() {
    WebSettings settings = ((WebView) webView.getView()).getSettings();
    int percent = settings.getTextZoom();
    settings.setTextZoom(100);
    settings.setDefaultFontSize(settings.getDefaultFontSize() * percent / 100);
    settings.setDefaultFixedFontSize(settings.getDefaultFixedFontSize() * percent / 100);
  }
}
