package com.torvek.calendar;

import android.Manifest;
import android.content.ContentProviderOperation;
import android.content.ContentProviderResult;
import android.content.ContentUris;
import android.content.pm.PackageManager;
import android.database.Cursor;
import android.provider.CalendarContract;
import android.provider.CalendarContract.Attendees;
import android.provider.CalendarContract.Calendars;
import android.provider.CalendarContract.Events;
import java.util.ArrayList;
import java.util.TimeZone;
import org.apache.cordova.CallbackContext;
import org.apache.cordova.CordovaPlugin;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The calendars of the device, and events with attendees in them. */
public class CalendarPlugin extends CordovaPlugin {
  private static final String REFUSED = "Access to the calendar was denied";
  private static final String[] PERMISSIONS = {
    Manifest.permission.READ_CALENDAR, Manifest.permission.WRITE_CALENDAR
  };

  private interface Task {
    void run(CallbackContext answer) throws Exception;
  }

  /** What waits for the person's answer about the permissions, by number. */
  private final ArrayList<Runnable[]> waiting = new ArrayList<>();

  @Override
  public boolean execute(String action, JSONArray args, CallbackContext answer) throws JSONException {
    if ("list".equals(action)) {
      allowed(answer, this::list);
      return true;
    }
    if ("createEvent".equals(action)) {
      JSONObject event = args.getJSONObject(0);
      allowed(answer, to -> createEvent(event, to));
      return true;
    }
    return false;
  }

  /** Runs the task in the background once the person allows it. */
  private void allowed(CallbackContext answer, Task task) {
    Runnable run =
        () ->
            cordova
                .getThreadPool()
                .execute(
                    () -> {
                      try {
                        task.run(answer);
                      } catch (Exception error) {
                        answer.error(String.valueOf(error.getMessage()));
                      }
                    });
    if (isAllowed()) {
      run.run();
      return;
    }
    int number;
    synchronized (waiting) {
      number = waiting.size();
      waiting.add(new Runnable[] {run, () -> answer.error(REFUSED)});
    }
    cordova.requestPermissions(this, number, PERMISSIONS);
  }

  private boolean isAllowed() {
    for (String permission : PERMISSIONS) if (!cordova.hasPermission(permission)) return false;
    return true;
  }

  @Override
  public void onRequestPermissionResult(int number, String[] permissions, int[] results) {
    boolean isGranted = results.length > 0;
    for (int result : results) isGranted &= result == PackageManager.PERMISSION_GRANTED;
    Runnable[] then;
    synchronized (waiting) {
      then = waiting.set(number, null);
    }
    if (then != null) then[isGranted ? 0 : 1].run();
  }

  private void list(CallbackContext answer) throws JSONException {
    String[] columns = {
      Calendars._ID, Calendars.CALENDAR_DISPLAY_NAME, Calendars.ACCOUNT_TYPE, Calendars.ACCOUNT_NAME
    };
    String writable = Calendars.CALENDAR_ACCESS_LEVEL + " >= " + Calendars.CAL_ACCESS_CONTRIBUTOR;
    JSONArray found = new JSONArray();
    try (Cursor row =
        cordova.getContext().getContentResolver().query(Calendars.CONTENT_URI, columns, writable, null, null)) {
      while (row != null && row.moveToNext())
        found.put(
            new JSONObject()
                .put("id", row.getString(0))
                .put("name", row.getString(1))
                .put("type", row.getString(2))
                .put("account", row.getString(3)));
    }
    answer.success(found);
  }

  /** The event and its attendees come together or not at all. */
  private void createEvent(JSONObject event, CallbackContext answer) throws Exception {
    ArrayList<ContentProviderOperation> steps = new ArrayList<>();
    steps.add(
        ContentProviderOperation.newInsert(Events.CONTENT_URI)
            .withValue(Events.CALENDAR_ID, event.getLong("calendarId"))
            .withValue(Events.TITLE, event.getString("title"))
            .withValue(Events.EVENT_LOCATION, event.optString("location"))
            .withValue(Events.DESCRIPTION, event.optString("notes"))
            .withValue(Events.DTSTART, event.getLong("start"))
            .withValue(Events.DTEND, event.getLong("end"))
            .withValue(Events.EVENT_TIMEZONE, TimeZone.getDefault().getID())
            .build());
    JSONArray attendees = event.getJSONArray("attendees");
    for (int index = 0; index < attendees.length(); index++) {
      JSONObject attendee = attendees.getJSONObject(index);
      steps.add(
          ContentProviderOperation.newInsert(Attendees.CONTENT_URI)
              .withValueBackReference(Attendees.EVENT_ID, 0)
              .withValue(Attendees.ATTENDEE_NAME, attendee.getString("name"))
              .withValue(Attendees.ATTENDEE_EMAIL, attendee.getString("email"))
              .withValue(Attendees.ATTENDEE_RELATIONSHIP, Attendees.RELATIONSHIP_ATTENDEE)
              .withValue(Attendees.ATTENDEE_TYPE, Attendees.TYPE_REQUIRED)
              .withValue(Attendees.ATTENDEE_STATUS, Attendees.ATTENDEE_STATUS_INVITED)
              .build());
    }
    ContentProviderResult[] made =
        cordova.getContext().getContentResolver().applyBatch(CalendarContract.AUTHORITY, steps);
    answer.success(String.valueOf(ContentUris.parseId(made[0].uri)));
  }
}
