#include <QtTest>

#include "admin/claves.h"
#include "admin/UnitConfiguracion.h"
#include "admin/UnitEmpresas.h"
#include "admin/versiones_impreso.h"
#include "empresa_prueba.h"

// Print layouts have keys of the same names: the general lines come first in the file and win.
TEST_F(empresa, SettingsAreNotTakenForThoseOfPrintedDocuments)
{
  bool ok;
  EscribirVariableConfiguracion("OFERTA_CASTELLANO", "PORCENTAJE_IVA", "9");
  EscribirVariableConfiguracion("OFERTA_CASTELLANO", "NOMBRE_IVA", "IGIC");
  EscribirClaveGeneral("PORCENTAJE_IVA", "21");
  EscribirClaveGeneral("DECIMALES_TOTALES", "3");
  EscribirClaveGeneral("PREFIJO_SIMBOLO", "S");
  a_leer_configuracion(ok);
  ASSERT_TRUE(ok);
  EXPECT_EQ(porcentaje_iva, "21");
  EXPECT_EQ(nombre_iva, "VAT");
  EXPECT_EQ(rotulo_porcentaje_iva, "% VAT");
  EXPECT_EQ(decimales_totales, 3);
  EXPECT_TRUE(prefijo_simbolo);
  EXPECT_EQ(simbolo_moneda_primaria, "€");
  EXPECT_EQ(LeerVariableConfiguracion("OFERTA_CASTELLANO", "PORCENTAJE_IVA", ""), "9");

  // An emptied setting stays empty; a missing one has the value of a new installation.
  EscribirClaveGeneral("PRODUCTO_DEFECTO", "");
  a_leer_configuracion(ok);
  EXPECT_EQ(producto_defecto, "");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/config.cfg", QByteArray(" CONTROL_ACCESO = N\r\n")));
  a_leer_configuracion(ok);
  EXPECT_EQ(producto_defecto, "GENERAL");
  EXPECT_EQ(decimales_totales, 2);
  EXPECT_EQ(porcentaje_beneficio_articulos, "40");
  EXPECT_EQ(riesgo_permitir, 'A');
}

TEST_F(empresa, TheOptionsWindowStoresOnlyWhatHasChanged)
{
  usuario.AlAbrir("FormConfiguracion", [this](TVentana& v) {
    EXPECT_EQ(v.Texto("EditPorcentajeIVA"), "18");
    v.ComoUsuario("EditPorcentajeIVA", "20");
    usuario.Responder(true);
    v.reject();  // Escape asks first
    EXPECT_TRUE(v.isVisible());
    v.ComoUsuario("EditPorcentajeIVA", "21%");
    v.ComoUsuario("EditContrasenaCorreo", "secreto");
    v.ComoUsuario("ComboBoxNumeroPresupuesto", "500");
    v.ComoUsuario("EditSeparadorMillares", ",");
    v.ComoUsuario("ButtonAceptar");  // refused: both separators are the same
    EXPECT_TRUE(v.result() == QDialog::Rejected);
    v.ComoUsuario("EditSeparadorDecimal", "x");
    v.ComoUsuario("ButtonAceptar");  // nothing could be read again
    EXPECT_TRUE(v.result() == QDialog::Rejected);
    v.ComoUsuario("EditSeparadorDecimal", ",");
    v.ComoUsuario("EditSeparadorMillares", " ");
    v.ComoUsuario("EditPuertoCorreo", "25x33");
    v.ComoUsuario("ButtonAceptar");  // no message would be sent any more
    EXPECT_TRUE(v.result() == QDialog::Rejected);
    v.ComoUsuario("EditPuertoCorreo", " 465");
    v.ComoUsuario("EditBeneficio", "");
    v.ComoUsuario("ButtonAceptar");  // refused: every quote would be made at cost
    EXPECT_TRUE(v.result() == QDialog::Rejected);
    v.ComoUsuario("EditBeneficio", "0%");
    v.ComoUsuario("ButtonAceptar");
  });
  EditarConfiguracion();
  EXPECT_EQ(usuario.mensajes().size(), 5);
  EXPECT_EQ(textoan(porcentaje_beneficio), 0);
  EXPECT_EQ(usuario.mensajes()[1], St(12010));
  EXPECT_EQ(porcentaje_iva, "21");
  EXPECT_EQ(contrasena_servidor_correo, "secreto");
  EXPECT_NE(LeerClaveGeneral("CONTRASENA_SERVIDOR_CORREO"), "secreto");
  tvalor v;
  r_apuntar_primer_valor(rcf);
  ASSERT_TRUE(r_leer_valor_apuntado(rcf, v));
  EXPECT_EQ(r_lvp_por_nombre(v, rcf, "Nº Presupuesto"), "499");
  EXPECT_EQ(r_lvp_por_nombre(v, rcf, "Nº OT"), "0");
}

TEST_F(empresa, WhoIsSentToTheMailServerTypesItsNameAtOnce)
{
  usuario.AlAbrir("FormConfiguracion", [](TVentana& v) {
    ASSERT_NE(v.focusWidget(), nullptr);
    EXPECT_EQ(v.focusWidget()->objectName(), "EditServidorCorreo");
  });
  EditarConfiguracion(pagina_configuracion::SERVIDOR_CORREO);
}

TEST_F(empresa, ANewVersionCopiesTextsAndSettingsAndMayBecomeTheDefault)
{
  EscribirVariableConfiguracion("OFERTA_ENGLISH", "TEXTO_IVA", "VAT");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/Presenta_ENGLISH.tu", "Dear Sir"));
  QStringList abiertas;
  ventanas_documentos.diseno[0] = [&](const QString& version) { abiertas += version; };
  const auto fin = qScopeGuard([] { ventanas_documentos = {}; });
  for (const char* nombre : {"", "a/b", "x]", "english", "German"}) usuario.Escribir(nombre);
  TFormConfiguracion ventana;
  usuario.AlAbrir("FormConfiguracion", [this](TVentana& v) {
    EXPECT_EQ(v.Texto("ComboBoxVersion"), "ENGLISH");
    v.ComoUsuario("ButtonNuevaVersion");
    EXPECT_EQ(v.Texto("ComboBoxVersion"), "German");
    EXPECT_FALSE(v.Marcado("CheckBoxVersionDefecto"));
    v.ComoUsuario("CheckBoxVersionDefecto", "S");
    usuario.Responder(true);
    v.reject();  // asks first
    EXPECT_TRUE(v.isVisible());
    // Another workstation changes what this window leaves alone.
    EscribirClaveGeneral("PORCENTAJE_IVA", "10");
    v.ComoUsuario("ButtonAceptar");
  });
  ventana.Editar();
  EXPECT_EQ(abiertas, QStringList{"German"});
  EXPECT_EQ(VersionImpresoPorDefecto(0), "German");
  EXPECT_EQ(LeerVariableConfiguracion("OFERTA_German", "TEXTO_IVA", ""), "VAT");
  bool ok;
  EXPECT_EQ(LeerArchivo(carpeta + "/Presenta_German.tu", ok), "Dear Sir");
  EXPECT_EQ(LeerClaveGeneral("PORCENTAJE_IVA"), "10");
}

// With a shared data folder the letterhead stands in the workstation's own settings.
TEST_F(empresa, ANewVersionBearsTheLetterheadOfTheOther)
{
  ASSERT_TRUE(QDir().mkpath(carpeta + "/shared") && ReemplazarArchivo(carpeta + "/shared/config.cfg", "A=1\r\n"));
  const QScopedValueRollback compartida(path_servidor, carpeta + "/shared/");
  EscribirVariableConfiguracion("OFERTA_ENGLISH", "TEXTO_IVA", "VAT");
  EscribirVariableConfiguracionLocal("OFERTA_ENGLISH", "ARCHIVO_MEMBRETE", "ours.bmp");
  EXPECT_TRUE(CopiarVersionImpreso(0, "ENGLISH", "German"));
  EXPECT_EQ(LeerVariableConfiguracion("OFERTA_German", "TEXTO_IVA", ""), "VAT");
  EXPECT_EQ(LeerVariableConfiguracionLocal("OFERTA_German", "ARCHIVO_MEMBRETE", ""), "ours.bmp");
}

// Delivery notes with and without prices have one text for each name.
TEST_F(empresa, ANewVersionKeepsTheTextThatItSharesWithAnother)
{
  const int con_precios = 2, sin_precios = 3;
  EscribirVariableConfiguracion(TipoImpresoANombre(con_precios) + "_Full", "X_FECHA", "20");
  ASSERT_TRUE(ReemplazarArchivo(carpeta + "/CuerpoALBARAN_Full.tu", "ours") &&
              ReemplazarArchivo(carpeta + "/CuerpoALBARAN_ENGLISH.tu", "english"));
  EXPECT_TRUE(CopiarVersionImpreso(sin_precios, "ENGLISH", "Full"));
  EXPECT_TRUE(CopiarVersionImpreso(sin_precios, "ENGLISH", "Short"));
  bool ok;
  EXPECT_EQ(LeerArchivo(carpeta + "/CuerpoALBARAN_Full.tu", ok), "ours");
  EXPECT_EQ(LeerArchivo(carpeta + "/CuerpoALBARAN_Short.tu", ok), "english");
}

// Nothing typed is lost when the settings cannot be stored.
TEST_F(empresa, TheOptionsWindowStaysOpenWhenItCannotStore)
{
  TFormConfiguracion ventana;
  usuario.AlAbrir("FormConfiguracion", [this](TVentana& v) {
    v.ComoUsuario("EditNombreIVA", "GST");
    ASSERT_TRUE(QFile::rename(carpeta + "/config.cfg", carpeta + "/aparte"));
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
    EXPECT_EQ(usuario.mensajes(), QStringList{St(12013) + carpeta + "/"});
    EXPECT_FALSE(QFile::exists(carpeta + "/config.cfg"));
    ASSERT_TRUE(QFile::rename(carpeta + "/aparte", carpeta + "/config.cfg"));
    v.ComoUsuario("ButtonAceptar");
  });
  ventana.Editar();
  EXPECT_EQ(nombre_iva, "GST");
}

TEST_F(empresa, TheCalendarStoresRestAndHolidays)
{
  usuario.AlAbrir("FormCalendario", [](TVentana& v) {
    EXPECT_TRUE(v.Marcado("CheckBoxDescanso6"));
    v.ComoUsuario("CheckBoxDescanso5");
    v.ComoUsuario("DateTimePickerFiesta", "6/1/2027");
    v.ComoUsuario("ButtonAnadir");
    auto* fiesta = v.Control<QDateEdit>("DateTimePickerFiesta")->findChild<QLineEdit*>();
    fiesta->setFocus();
    fiesta->selectAll();
    QTest::keyClicks(fiesta, "1/5/27");
    QTest::keyClick(fiesta, Qt::Key_Return);
    EXPECT_FALSE(v.isVisible());
  });
  EditarCalendario();
  EXPECT_EQ(parte(rca, "Código", "1", "Descanso semanal"), "6");
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 1"), "6/1/2027");
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 2"), "1/5/2027") << "typed, and not added";

  usuario.AlAbrir("FormCalendario", [&](TVentana& v) {
    for (int dia = 1; dia <= 18; ++dia) {
      v.ComoUsuario("DateTimePickerFiesta", QString::number(dia) + "/8/2027");
      v.ComoUsuario("ButtonAnadir");
    }
    v.ComoUsuario("DateTimePickerFiesta", "19/8/2027");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible()) << "there are no more than 20";
    v.ComoUsuario("ButtonAceptar");
  });
  EditarCalendario();
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 20"), "18/8/2027");
}

TEST_F(empresa, SettingsWithADateThatDoesNotExistAreNotStored)
{
  usuario.AlAbrir("FormCalendario", [](TVentana& v) {
    const auto escribir = [&v](const char* caja, const char* fecha) {
      auto* linea = v.Control<QDateEdit>(caja)->findChild<QLineEdit*>();
      linea->setText(fecha);
      linea->setModified(true);
    };
    v.ComoUsuario("CheckBoxDescanso5");
    escribir("DateTimePickerFiesta", "31/02/2027");
    v.ComoUsuario("ButtonAnadir");
    v.ComoUsuario("ButtonAceptar");
    EXPECT_TRUE(v.isVisible());
  });
  EditarCalendario();
  EXPECT_EQ(usuario.mensajes().size(), 2);
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 1"), "");
  EXPECT_EQ(parte(rca, "Código", "1", "Descanso semanal"), "5 6");
}

// Two workstations have the same window open: each changes what its user has changed.
TEST_F(empresa, WhatAnotherWorkstationStoresWhileAWindowIsOpenStays)
{
  const auto poner = [](const char* control, const char* valor) {
    return [=](TVentana& v) {
      v.ComoUsuario(control, valor);
      if (QString(control) == "DateTimePickerFiesta") v.ComoUsuario("ButtonAnadir");
      v.ComoUsuario("ButtonAceptar");
    };
  };
  const auto a_la_vez = [&](const char* ventana, void (*abrir)(), const std::function<void(TVentana&)>& uno,
                            const std::function<void(TVentana&)>& otro) {
    usuario.AlAbrir(ventana, [=, this](TVentana& v) {
      usuario.AlAbrir(ventana, otro);
      abrir();
      uno(v);
    });
    abrir();
  };
  a_la_vez("FormCalendario", EditarCalendario, poner("DateTimePickerFiesta", "6/1/2027"),
           poner("DateTimePickerFiesta", "1/5/2027"));
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 1"), "6/1/2027");
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 2"), "1/5/2027");
  a_la_vez("FormCalendario", EditarCalendario, poner("CheckBoxDescanso5", ""), [](TVentana& v) {
    v.Control<TLista>("ListViewFiestas")->Seleccionar(0);
    v.ComoUsuario("ButtonQuitar");
    v.ComoUsuario("ButtonAceptar");
  });
  EXPECT_EQ(parte(rca, "Código", "1", "Fiesta 1"), "1/5/2027");

  a_la_vez("FormServiceLevel", EditarNivelServicio, poner("EditDia1", "91"), poner("EditDia2", "82"));
  tvalor v;
  r_apuntar_primer_valor(rsl);
  ASSERT_TRUE(r_leer_valor_apuntado(rsl, v));
  EXPECT_EQ(r_lvp_por_nombre(v, rsl, "1 día") + r_lvp_por_nombre(v, rsl, "2 días"), "9182");
}

TEST_F(empresa, ANewCompanyBearsANumberAndTheProvinceOfItsTown)
{
  anadir(rcl, {{"Código", "1"}, {"Población", "Leeds"}, {"Provincia", "Yorkshire"}});
  usuario.Escribir("abc");
  usuario.Escribir("7");
  usuario.AlAbrir("FormEmpresas", [](TVentana& v) {
    v.ComoUsuario("EditNombre", "Second company");
    v.ComoUsuario("ComboBoxPoblacion", "leeds");
    QFocusEvent salida(QEvent::FocusOut, Qt::TabFocusReason);
    QCoreApplication::sendEvent(v.Control("ComboBoxPoblacion"), &salida);
    QCoreApplication::processEvents();
    v.ComoUsuario("ButtonAceptar");
  });
  TFormEmpresas().CrearNuevo();
  EXPECT_EQ(r_cardinal(rem), 2);
  EXPECT_EQ(parte(rem, "Código", "7", "Nombre"), "Second company");
  EXPECT_EQ(parte(rem, "Código", "7", "Provincia"), "Yorkshire");
}

// "1.500" once set the next number to 1, and numbers from 99 800 000 on belong to no quote that anybody sees.
TEST_F(empresa, TheNextNumberIsReadAsItIsWritten)
{
  const auto escribir = [](TVentana& v, const char* control) {
    for (const char* malo : {"abc", "0", "99999999999"}) {
      v.ComoUsuario(control, malo);
      v.ComoUsuario("ButtonAceptar");
      EXPECT_EQ(v.result(), QDialog::Rejected) << malo;
    }
    v.ComoUsuario(control, "1.500");
    v.ComoUsuario("ButtonAceptar");
  };
  usuario.AlAbrir("FormConfiguracion", [&](TVentana& v) { escribir(v, "ComboBoxNumeroPresupuesto"); });
  EditarConfiguracion();
  r_apuntar_primer_valor(rcf);
  EXPECT_EQ(TRegistro::apuntado(rcf).texto("Nº Presupuesto"), "1499");
  EXPECT_EQ(usuario.mensajes().size(), 3);

  TFormEmpresas ficha;
  usuario.AlAbrir("FormEmpresas", [&](TVentana& v) { escribir(v, "ComboBoxNumeroFactura"); });
  r_apuntar_primer_valor(rem);
  ficha.EditarApuntado();
  r_apuntar_primer_valor(rem);
  EXPECT_EQ(TRegistro::apuntado(rem).texto("Nº Factura"), "1499");
}

TEST_F(empresa, SettingsOfAColleagueAreReadOnceTheyHaveChanged)
{
  a_renovar_configuracion();
  EXPECT_EQ(porcentaje_iva, "18");
  const bool acceso = control_acceso;
  porcentaje_iva = "not read";  // as long as the files are the same
  a_renovar_configuracion();
  EXPECT_EQ(porcentaje_iva, "not read");

  QFile archivo(carpeta + "/config.cfg");
  ASSERT_TRUE(archivo.open(QFile::ReadOnly));
  QByteArray lineas = archivo.readAll();
  archivo.close();
  lineas.replace("PORCENTAJE_IVA = 18", "PORCENTAJE_IVA = 21");
  lineas.replace("CONTROL_ACCESO = N", "CONTROL_ACCESO = S");
  ASSERT_TRUE(ReemplazarArchivo(archivo.fileName(), lineas));
  a_renovar_configuracion();
  EXPECT_EQ(porcentaje_iva, "21");
  EXPECT_EQ(control_acceso, acceso);

  r_apuntar_primer_valor(rcf);
  tvalor v;
  ASSERT_TRUE(r_leer_valor_apuntado(rcf, v));
  r_evp_por_nombre(v, rcf, "Decimales P-U", "3");
  bool ok;
  r_reemplazar_valor_apuntado(rcf, v, ok);
  a_renovar_configuracion();
  EXPECT_EQ(decimales_precio_unitario, 3);
}
