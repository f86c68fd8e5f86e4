package phone;

import com.getcapacitor.JSObject;
import com.getcapacitor.JSValue;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.plugin.CapacitorCookieManager;
import com.getcapacitor.plugin.CapacitorHttp;
import com.getcapacitor.plugin.util.CapacitorHttpUrlConnection;
import com.getcapacitor.plugin.util.HttpRequestHandler;
import com.getcapacitor.plugin.util.HttpRequestHandler.HttpURLConnectionBuilder;
import com.getcapacitor.plugin.util.HttpRequestHandler.ResponseType;
import java.io.ByteArrayOutputStream;
import java.io.OutputStream;
import java.net.CookieHandler;
import java.net.HttpURLConnection;
import java.net.URI;
import java.net.URL;
import java.util.Arrays;
import java.util.Collections;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;

/**
 * Sends requests as Capacitor does, but none of them twice. When a kept connection breaks, Android's HTTP client repeats by
 * itself what was on its way, though the server may have it already. It can't where it was told the body's length beforehand.
 */
@CapacitorPlugin(name = "CapacitorHttp")
public class HttpOnce extends CapacitorHttp {

    private final ExecutorService threads = Executors.newCachedThreadPool();
    private final Set<CapacitorHttpUrlConnection> waiting = ConcurrentHashMap.newKeySet();

    /**
     * Servers know a user by what a request says. A cookie would bring in a session of their own, which ends before the user's
     * and goes on for the next one. Only the live channel needs cookies, where a balancer stands before several servers.
     */
    @Override
    public void load() {
        super.load();
        CookieHandler.setDefault(
            new CapacitorCookieManager(getBridge()) {
                @Override
                public Map<String, List<String>> get(URI address, Map<String, List<String>> headers) {
                    return address.getPath().startsWith("/socket.io/") ? super.get(address, headers) : Collections.emptyMap();
                }
            }
        );
    }

    @Override
    @PluginMethod
    public void request(PluginCall call) {
        String method = call.getString("method", "GET").toUpperCase(Locale.ROOT);
        if (!Arrays.asList("DELETE", "PATCH", "POST", "PUT").contains(method)) {
            super.request(call);
            return;
        }
        threads.execute(() -> {
            try {
                call.resolve(send(call, method));
            } catch (Exception failure) {
                call.reject(failure.getLocalizedMessage(), failure.getClass().getSimpleName(), failure);
            }
        });
    }

    @Override
    protected void handleOnDestroy() {
        super.handleOnDestroy();
        waiting.forEach(CapacitorHttpUrlConnection::disconnect);
    }

    private JSObject send(PluginCall call, String method) throws Exception {
        JSObject headers = headersOf(call);
        CapacitorHttpUrlConnection connection = new HttpURLConnectionBuilder()
            .setUrl(new URL(call.getString("url", "")))
            .setMethod(method)
            .setHeaders(headers)
            .setUrlParams(call.getObject("params", new JSObject()), call.getBoolean("shouldEncodeUrlParams", true))
            .setConnectTimeout(call.getInt("connectTimeout"))
            .setReadTimeout(call.getInt("readTimeout"))
            .setDisableRedirects(call.getBoolean("disableRedirects"))
            .openConnection()
            .build();
        waiting.add(connection);
        try {
            sendBody(connection.getHttpConnection(), draft(call, headers));
            return HttpRequestHandler.buildResponse(connection, ResponseType.parse(call.getString("responseType")));
        } finally {
            waiting.remove(connection);
            connection.disconnect();
        }
    }

    /** A web view lets no page set its user agent, so the page gives it another name. */
    private JSObject headersOf(PluginCall call) {
        JSObject headers = call.getObject("headers", new JSObject());
        Object userAgent = headers.remove("x-cap-user-agent");
        if (userAgent != null) {
            headers.put("User-Agent", userAgent);
        } else if (!headers.has("User-Agent") && !headers.has("user-agent")) {
            headers.put("User-Agent", getBridge().getConfig().getOverriddenUserAgentString());
        }
        return headers;
    }

    /** Has Capacitor write the body, which may give its type a boundary. */
    private static Draft draft(PluginCall call, JSObject headers) throws Exception {
        Draft draft = new Draft();
        CapacitorHttpUrlConnection writer = new CapacitorHttpUrlConnection(draft);
        writer.setRequestHeaders(headers);
        JSValue data = new JSValue(call, "data");
        if (data.getValue() != null) writer.setRequestBody(call, data, call.getString("dataType"));
        return draft;
    }

    private static void sendBody(HttpURLConnection connection, Draft draft) throws Exception {
        String type = draft.getRequestProperty("Content-Type");
        if (type != null) connection.setRequestProperty("Content-Type", type);
        connection.setDoOutput(true);
        connection.setFixedLengthStreamingMode(draft.body.size());
        try (OutputStream stream = connection.getOutputStream()) {
            draft.body.writeTo(stream);
        }
    }

    /** A request that stays here. */
    private static class Draft extends HttpURLConnection {

        final ByteArrayOutputStream body = new ByteArrayOutputStream();

        Draft() {
            super(null);
        }

        @Override
        public OutputStream getOutputStream() {
            return body;
        }

        @Override
        public void connect() {}

        @Override
        public void disconnect() {}

        @Override
        public boolean usingProxy() {
            return false;
        }
    }
}
