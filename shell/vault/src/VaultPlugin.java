package com.torvek.vault;

import android.content.Context;
import android.content.SharedPreferences;
import android.security.keystore.KeyGenParameterSpec;
import android.security.keystore.KeyProperties;
import android.util.Base64;
import java.nio.charset.StandardCharsets;
import java.security.GeneralSecurityException;
import java.security.Key;
import java.security.KeyStore;
import javax.crypto.Cipher;
import javax.crypto.KeyGenerator;
import javax.crypto.spec.GCMParameterSpec;
import org.apache.cordova.CallbackContext;
import org.apache.cordova.CordovaPlugin;
import org.json.JSONArray;
import org.json.JSONException;

/** Keeps texts encrypted, by a key that the device's key store holds and never gives away. */
public class VaultPlugin extends CordovaPlugin {
  private static final String KEY_STORE = "AndroidKeyStore";
  private static final String KEY_NAME = "torvek-vault";
  private static final String CIPHER = "AES/GCM/NoPadding";
  private static final int TAG_BITS = 128;

  private interface Task {
    void run() throws Exception;
  }

  @Override
  public boolean execute(String action, JSONArray args, CallbackContext answer) throws JSONException {
    String name = args.getString(0);
    if ("read".equals(action)) {
      inBackground(answer, () -> answer.success(read(name)));
      return true;
    }
    if ("write".equals(action)) {
      String text = args.getString(1);
      inBackground(
          answer,
          () -> {
            write(name, text);
            answer.success();
          });
      return true;
    }
    return false;
  }

  private void inBackground(CallbackContext answer, Task task) {
    cordova
        .getThreadPool()
        .execute(
            () -> {
              try {
                task.run();
              } catch (Exception error) {
                answer.error(String.valueOf(error.getMessage()));
              }
            });
  }

  private SharedPreferences kept() {
    return cordova.getContext().getSharedPreferences("torvek-vault", Context.MODE_PRIVATE);
  }

  /** Null also for what another device's key has encrypted, as after moving to a new device. */
  private synchronized String read(String name) throws Exception {
    String found = kept().getString(name, null);
    if (found == null) return null;
    try {
      String[] parts = found.split(" ");
      Cipher cipher = Cipher.getInstance(CIPHER);
      cipher.init(Cipher.DECRYPT_MODE, key(), new GCMParameterSpec(TAG_BITS, bytes(parts[0])));
      return new String(cipher.doFinal(bytes(parts[1])), StandardCharsets.UTF_8);
    } catch (GeneralSecurityException error) {
      return null;
    }
  }

  private synchronized void write(String name, String text) throws Exception {
    Cipher cipher = Cipher.getInstance(CIPHER);
    cipher.init(Cipher.ENCRYPT_MODE, key());
    byte[] closed = cipher.doFinal(text.getBytes(StandardCharsets.UTF_8));
    if (!kept().edit().putString(name, text(cipher.getIV()) + " " + text(closed)).commit())
      throw new IllegalStateException("The device could not keep the text");
  }

  /** Made when it is first needed. */
  private static Key key() throws Exception {
    KeyStore store = KeyStore.getInstance(KEY_STORE);
    store.load(null);
    Key known = store.getKey(KEY_NAME, null);
    if (known != null) return known;
    KeyGenerator generator = KeyGenerator.getInstance(KeyProperties.KEY_ALGORITHM_AES, KEY_STORE);
    generator.init(
        new KeyGenParameterSpec.Builder(
                KEY_NAME, KeyProperties.PURPOSE_ENCRYPT | KeyProperties.PURPOSE_DECRYPT)
            .setBlockModes(KeyProperties.BLOCK_MODE_GCM)
            .setEncryptionPaddings(KeyProperties.ENCRYPTION_PADDING_NONE)
            .setKeySize(256)
            .build());
    return generator.generateKey();
  }

  private static byte[] bytes(String text) {
    return Base64.decode(text, Base64.NO_WRAP);
  }

  private static String text(byte[] bytes) {
    return Base64.encodeToString(bytes, Base64.NO_WRAP);
  }
}
