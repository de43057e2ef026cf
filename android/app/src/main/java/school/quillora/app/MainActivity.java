package school.quillora.app;

import android.os.Bundle;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import androidx.core.view.WindowInsetsCompat.Type;
import com.getcapacitor.BridgeActivity;

/** Android lays an app under its bars, the camera and the keyboard: here the page ends where they begin. */
public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        // Android 15 and newer do so anyway. With the older ones asked for the same, there is one way only.
        WindowCompat.setDecorFitsSystemWindows(getWindow(), false);
        ViewCompat.setOnApplyWindowInsetsListener(findViewById(android.R.id.content), (content, insets) -> {
            Insets covered = insets.getInsets(Type.systemBars() | Type.displayCutout() | Type.ime());
            content.setPadding(covered.left, covered.top, covered.right, covered.bottom);
            // The web view would leave the same space once more.
            return WindowInsetsCompat.CONSUMED;
        });
    }
}
